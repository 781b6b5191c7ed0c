#include "base/text/NumberPattern.h"

#include "base/text/FormatSigns.h"

namespace base {

static std::string WholeDigits(double value) {
  if (value < 1e18) return std::to_string(int64_t(value));
  char text[320];
  std::snprintf(text, sizeof text, "%.0f", value);
  return text;
}

static std::string Zeros(int count) { return std::string(size_t(std::max(count, 0)), '0'); }

std::string Pad(double whole, int digits) {
  const std::string text = WholeDigits(std::fabs(whole));
  return (whole < 0 ? "-" : "") + Zeros(digits - int(text.size())) + text;
}

// The whole part of the decimal logarithm; below 1 one less, cut toward zero.
static int Magnitude(double value) {
  if (value == 0) return 0;
  const double logarithm = std::log10(value);
  return int(logarithm >= 0 ? logarithm : logarithm - 1);
}

// One custom pattern, or one of its sections.
class NumberPattern {
 public:
  explicit NumberPattern(std::string_view text) : fText(text) { Scan(); }
  void Write(std::string& out, double value);

 private:
  static constexpr size_t kNone = std::string_view::npos;

  void Scan();
  void FindGroups();
  size_t SkipLiteral(size_t at) const;    // behind it; `at` itself when none begins there
  size_t ExponentZeros(size_t at) const;  // where they begin, when an exponent stands at `at`
  void SetDigits(double value);
  void WriteDigit(std::string& out, bool always);
  void WriteWholeDigit(std::string& out);

  std::string_view fText;
  size_t fPoint = kNone, fComma = kNone, fExponent = kNone;
  int fWholeSlots = 0, fFractionSlots = 0, fExponentWidth = 0, fThousands = 0;
  bool fHasGroups = false, fIsPercent = false;

  std::string fWhole, fFraction;
  size_t fZeros = 0;        // leading ones
  size_t fSignificant = 0;  // digits of the fraction
  size_t fCursor = 0;
  bool fIsBehindPoint = false, fHasBegun = false;
};

size_t NumberPattern::SkipLiteral(size_t at) const {
  const char c = fText[at];
  if (c == '\\') return std::min(at + 2, fText.size());
  if (c != '\'' && c != '"') return at;
  const size_t end = fText.find(c, at + 1);
  return end == kNone ? fText.size() : end + 1;
}

size_t NumberPattern::ExponentZeros(size_t at) const {
  if (fText[at] != 'e' && fText[at] != 'E') return kNone;
  ++at;
  if (at < fText.size() && (fText[at] == '+' || fText[at] == '-')) ++at;
  return at < fText.size() && fText[at] == '0' ? at : kNone;
}

void NumberPattern::Scan() {
  for (size_t at = 0; at < fText.size();) {
    if (const size_t behind = SkipLiteral(at); behind != at) {
      at = behind;
      continue;
    }
    const char c = fText[at];
    if (const size_t zeros = ExponentZeros(at); zeros != kNone && fExponent == kNone) {
      fExponent = at;
      at = std::min(fText.find_first_not_of('0', zeros), fText.size());
      fExponentWidth = int(at - zeros);
      continue;
    }
    if (c == '0' || c == '#') ++(fPoint == kNone ? fWholeSlots : fFractionSlots);
    if (c == '.' && fPoint == kNone) fPoint = at;
    if (c == ',' && fComma == kNone) fComma = at;
    if (c == '%') fIsPercent = true;
    ++at;
  }
  if (fComma != kNone) FindGroups();
}

void NumberPattern::FindGroups() {
  size_t at = fPoint == kNone ? fText.find_last_of("0#,") + 1 : fPoint;
  for (bool isBehindDigits = true; at-- > fComma;) {
    if (fText[at] != ',') {
      isBehindDigits = false;
    } else if (isBehindDigits) {
      ++fThousands;
    } else {
      fHasGroups = true;
      return;
    }
  }
}

void NumberPattern::SetDigits(double value) {
  const double scale = std::pow(10, fFractionSlots);
  value = RoundHalfUp(value * scale) / scale;
  const double whole = fFractionSlots ? std::floor(value) : value;
  fWhole = Pad(whole, fWholeSlots);
  if (fWholeSlots) fZeros = std::min(fWhole.find_first_not_of('0'), fWhole.size());
  if (fFractionSlots) fFraction = Pad(RoundHalfUp((value - whole) * scale), fFractionSlots);
  fSignificant = fFraction.find_last_not_of('0') + 1;
}

void NumberPattern::WriteWholeDigit(std::string& out) {
  out += fWhole[fCursor++];
  const size_t left = fWhole.size() - fCursor;
  if (fHasGroups && left && left % 3 == 0) out += FormatSigns::Current().THOUSAND_SEPARATOR;
}

void NumberPattern::WriteDigit(std::string& out, bool always) {
  if (fIsBehindPoint) {
    if (always || fCursor < fSignificant) out += fCursor < fFraction.size() ? fFraction[fCursor] : '0';
    ++fCursor;
    return;
  }
  if (!std::exchange(fHasBegun, true))  // the first takes what the others have no room for
    for (size_t surplus = fWhole.size() - size_t(fWholeSlots); surplus > 0; --surplus) WriteWholeDigit(out);
  if (always || fCursor >= fZeros)
    WriteWholeDigit(out);
  else
    ++fCursor;
}

void NumberPattern::Write(std::string& out, double value) {
  value /= std::pow(1000, fThousands);
  if (fIsPercent) value *= 100;
  if (value < 0) out += '-';
  value = std::fabs(value);
  int exponent = 0;
  if (fExponent != kNone) {
    exponent = Magnitude(value) - (fWholeSlots - 1);
    value /= std::pow(10, exponent);
  }
  SetDigits(value);

  for (size_t at = 0; at < fText.size();) {
    const char c = fText[at];
    if (const size_t behind = SkipLiteral(at); behind != at) {
      const bool isClosed = behind - at > 1 && fText[behind - 1] == c;
      out += c == '\\' ? fText.substr(at + 1, 1) : fText.substr(at + 1, behind - at - 1 - isClosed);
      at = behind;
      continue;
    }
    if (at == fExponent) {
      out += c;
      if (fText[at + 1] == '+' && exponent > 0) out += '+';
      out += Pad(exponent, fExponentWidth);
      at = ExponentZeros(at) + size_t(fExponentWidth);
      continue;
    }
    if (c == '0' || c == '#') {
      WriteDigit(out, c == '0');
    } else if (at == fPoint) {
      if (fSignificant || at + 1 == fText.size() || fText[at + 1] != '#')
        out += FormatSigns::Current().DECIMAL_SEPARATOR;
      fIsBehindPoint = true;
      fCursor = 0;
    } else if (c != '.' && c != ',') {
      out += c;
    }
    ++at;
  }
}

// "1.23e+4"
static std::string WithExponent(double value, int precision) {
  int exponent = value == 0 ? 0 : int(std::floor(std::log10(std::fabs(value))));
  std::string digits = WholeDigits(RoundHalfUp(std::fabs(value) / std::pow(10, exponent - precision)));
  exponent += int(digits.size()) - precision - 1;  // 9.99 may have become 10.0
  if (value == 0) digits = Zeros(precision + 1), exponent = 0;
  digits.resize(size_t(precision) + 1);
  if (precision) digits.insert(1, FormatSigns::Current().DECIMAL_SEPARATOR);
  return (value < 0 ? "-" : "") + digits + (exponent < 0 ? "e-" : "e+") + std::to_string(std::abs(exponent));
}

// The nearest number with so many decimals. Of two that are as near the larger one, which takes a second
// look: the first goes by the even digit.
static std::string Fixed(double value, int precision) {
  char digits[400];
  const int length = std::snprintf(digits, sizeof digits, "%.*f", precision + 20, value);
  const std::string_view rest(digits + length - 20, 20);
  if (rest[0] == '5' && rest.find_first_not_of('0', 1) == rest.npos) value = std::nextafter(value, value * 2);
  std::snprintf(digits, sizeof digits, "%.*f", precision, value);
  std::string text = digits;
  if (const size_t point = text.find('.'); point != text.npos)
    text.replace(point, 1, FormatSigns::Current().DECIMAL_SEPARATOR);
  return text;
}

// A letter and perhaps a precision; false for any other pattern.
static bool WriteStandard(std::string& out, double value, std::string_view pattern) {
  if (pattern.empty() || pattern.size() > 3) return false;
  const char letter = char(std::tolower(uint8_t(pattern[0])));
  const bool isUpper = letter != pattern[0];
  int precision = letter == 'g' ? 15 : 2;
  if (pattern.size() > 1) precision = std::max(WholeNumber(pattern.substr(1)), 0);
  if ((letter == 'e' || letter == 'f') && precision > 20) throw std::invalid_argument("Precision above 20");
  const auto custom = [&](const std::string& text) { NumberPattern(text).Write(out, value); };

  switch (letter) {
    case 'c': custom("$#,0." + Zeros(precision)); break;
    case 'd': out += Pad(RoundHalfUp(value), precision); break;
    case 'e': {
      const std::string text = WithExponent(value, precision);
      for (const char c : text) out += c == 'e' ? pattern[0] : c;
      break;
    }
    case 'f': out += Fixed(value, precision); break;
    case 'g': {
      const int magnitude = Magnitude(std::fabs(value));
      const bool hasExponent = magnitude < -4 || magnitude > precision;
      const std::string digits = "0." + std::string(size_t(precision), '#');
      custom(hasExponent ? digits + (isUpper ? "E+0" : "e+0") : digits);
      break;
    }
    case 'n': custom("#,##0." + Zeros(precision)); break;
    case 'p': custom("%"); break;
    case 'x': {
      char digits[20];
      const int length = std::snprintf(digits, sizeof digits, isUpper ? "%llX" : "%llx",
                                       static_cast<long long>(ToInt64(value)));
      out += Zeros(precision - length) + digits;
      break;
    }
    default: return false;
  }
  return true;
}

void FormatNumber(std::string& out, double value, std::string_view pattern) {
  const FormatSigns& signs = FormatSigns::Current();
  if (!std::isfinite(value)) {
    out += std::isnan(value) ? signs.NaN : value > 0 ? signs.POSITIVE_INFINITY : signs.NEGATIVE_INFINITY;
    return;
  }
  if (WriteStandard(out, value, pattern)) return;

  const size_t first = pattern.find(';');
  const size_t second = first == std::string_view::npos ? first : pattern.find(';', first + 1);
  if (value < 0 && first != std::string_view::npos) {
    pattern = pattern.substr(first + 1, second == std::string_view::npos ? second : second - first - 1);
    value = -value;
  } else if (value == 0 && second != std::string_view::npos) {
    pattern = pattern.substr(second + 1);
  } else {
    pattern = pattern.substr(0, first);
  }
  NumberPattern(pattern).Write(out, value);
}

}  // namespace base
