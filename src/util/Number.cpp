#include "util/Number.h"

#include <cstdio>
#include <cstdlib>

#include "util/Text.h"

namespace util {

int32_t ToInt32(double value) {
  if (value > -2147483649.0 && value < 2147483648.0) return int32_t(value);
  if (!std::isfinite(value)) return 0;
  return int32_t(uint32_t(int64_t(std::fmod(std::trunc(value), 4294967296.0))));
}

int64_t ToInt64(double value) { return std::fabs(value) < 9223372036854775808.0 ? int64_t(value) : 0; }

static bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// How many characters at the beginning form a decimal number, 0 when none do.
static size_t DecimalLength(std::string_view t) {
  size_t i = 0;
  const auto digits = [&] {
    const size_t from = i;
    while (i < t.size() && IsDigit(t[i])) ++i;
    return i - from;
  };
  if (i < t.size() && (t[i] == '+' || t[i] == '-')) ++i;
  size_t count = digits();
  if (i < t.size() && t[i] == '.') {
    ++i;
    const size_t fraction = digits();
    if (count + fraction == 0) return 0;
    count += fraction;
  }
  if (count == 0) return 0;
  const size_t mantissa = i;
  if (i < t.size() && (t[i] == 'e' || t[i] == 'E')) {
    ++i;
    if (i < t.size() && (t[i] == '+' || t[i] == '-')) ++i;
    if (digits() == 0) return mantissa;
  }
  return i;
}

static double Decimal(std::string_view digits) { return std::strtod(std::string(digits).c_str(), nullptr); }

std::optional<double> WholeReal(std::string_view text) {
  text = Trimmed(text);
  if (text.empty() || DecimalLength(text) != text.size()) return std::nullopt;
  return Decimal(text);
}

int32_t WholeNumber(std::string_view text) { return ToInt32(WholeReal(text).value_or(0)); }

int32_t LeadingInt(std::string_view text) {
  text = Trimmed(text);
  size_t length = !text.empty() && (text[0] == '-' || text[0] == '+') ? 1 : 0;
  while (length < text.size() && IsDigit(text[length])) ++length;
  const double value = Decimal(text.substr(0, length));
  return value >= -2147483648.0 && value <= 2147483647.0 ? int32_t(value) : 0;
}

double LeadingReal(std::string_view text) {
  text = Trimmed(text);
  return Decimal(text.substr(0, DecimalLength(text)));
}

std::string NumberText(double value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  if (value == 0) return "0";
  char text[32];
  int precision = 14;  // 15 digits hold every shorter number
  do std::snprintf(text, sizeof text, "%.*e", precision, value);
  while (std::strtod(text, nullptr) != value && ++precision < 17);

  std::string_view all = text;
  const std::string sign = all[0] == '-' ? "-" : "";
  all.remove_prefix(sign.size());
  const size_t e = all.find('e');
  const int exponent = std::atoi(all.data() + e + 1);
  std::string digits = std::string(1, all[0]) + std::string(all.substr(2, e - 2));
  digits.erase(digits.find_last_not_of('0') + 1);

  const int count = int(digits.size());
  if (exponent >= 21 || exponent < -6) {
    if (count > 1) digits.insert(1, ".");
    return sign + digits + (exponent < 0 ? "e-" : "e+") + std::to_string(std::abs(exponent));
  }
  if (exponent < 0) return sign + "0." + std::string(size_t(-exponent - 1), '0') + digits;
  if (count <= exponent + 1) return sign + digits + std::string(size_t(exponent + 1 - count), '0');
  return sign + digits.insert(size_t(exponent) + 1, ".");
}

}  // namespace util
