#include "base/text/DatePattern.h"

#include "base/text/FormatSigns.h"
#include "base/text/NumberPattern.h"

namespace base {

struct NamedPattern {
  char letter;
  Literal pattern;
};
constexpr NamedPattern kPatterns[] = {{'d', "MM/dd/yyyy"},
                                      {'D', "dddd, dd MMMM yyyy"},
                                      {'f', "dddd, dd MMMM yyyy HH:mm"},
                                      {'F', "dddd, dd MMMM yyyy HH:mm:ss"},
                                      {'g', "MM/dd/yyyy HH:mm"},
                                      {'G', "MM/dd/yyyy HH:mm:ss"},
                                      {'M', "MMMM dd"},
                                      {'m', "MMMM dd"},
                                      {'R', "ddd, dd MMM yyyy HH':'mm':'ss 'GMT'"},
                                      {'r', "ddd, dd MMM yyyy HH':'mm':'ss 'GMT'"},
                                      {'s', "yyyy-MM-ddTHH:mm:ss"},
                                      {'t', "HH:mm"},
                                      {'T', "HH:mm:ss"},
                                      {'u', "yyyy-MM-dd HH:mm:ssZ"},
                                      {'U', "yyyy-MM-dd HH:mm:ssZ"},
                                      {'Y', "yyyy MMMM"},
                                      {'y', "yyyy MMMM"}};

static std::string Fraction(int milliseconds, int digits, bool trims) {
  std::string text = Pad(RoundHalfUp(milliseconds * std::pow(10, digits) / 1000), 0);
  if (trims) text.erase(text.find_last_not_of('0') + 1);
  return text;
}

static std::string Offset(int minutes, int length) {
  const int size = std::abs(minutes);
  std::string text = (minutes > 0 ? "+" : "-") + Pad(size / 60, std::min(length, 2));
  if (length >= 3) text += ":" + Pad(size % 60, 2);
  return text;
}

static std::string NameOrNumber(const std::string& name, const std::string& abbreviation, int number,
                                int length) {
  return length <= 2 ? Pad(number, length) : length == 3 ? abbreviation : name;
}

std::string FormatDate(Date date, std::string_view pattern) {
  const bool isUtc = pattern == "U";
  if (pattern.size() == 1) {
    const auto named = std::find_if(std::begin(kPatterns), std::end(kPatterns),
                                    [&](const NamedPattern& p) { return p.letter == pattern[0]; });
    if (named == std::end(kPatterns)) throw std::invalid_argument("No such date pattern");
    pattern = named->pattern;
  }
  const DateFields f = isUtc ? UtcFields(date) : LocalFields(date);
  const FormatSigns& signs = FormatSigns::Current();
  const auto number = [](int value, int length) { return Pad(value, length == 2 ? 2 : 1); };

  std::string out;
  for (size_t at = 0; at < pattern.size();) {
    const char c = pattern[at];
    if (c == '\\') {
      out += pattern.substr(at + 1, 1);
      at += 2;
      continue;
    }
    if (c == '\'' || c == '"') {
      const size_t end = std::min(pattern.find(c, at + 1), pattern.size());
      out += pattern.substr(at + 1, end - at - 1);
      at = end + 1;
      continue;
    }
    const size_t end = std::min(pattern.find_first_not_of(c, at), pattern.size());
    const int length = int(end - at);
    switch (c) {
      case 'd':
        out += NameOrNumber(signs.DAY_NAMES[size_t(f.weekday)], signs.DAY_ABBREVS[size_t(f.weekday)], f.day,
                            length);
        break;
      case 'M':
        out += NameOrNumber(signs.MONTH_NAMES[size_t(f.month)], signs.MONTH_ABBREVS[size_t(f.month)],
                            f.month + 1, length);
        break;
      case 'y': out += Pad(f.year % int64_t(std::pow(10, std::clamp(length, 2, 9))), length); break;
      case 'g': out += f.year < 0 ? signs.BC : signs.AD; break;
      case 'h': out += number(f.hours % 12 ? f.hours % 12 : 12, length); break;
      case 'H': out += number(f.hours, length); break;
      case 'm': out += number(f.minutes, length); break;
      case 's': out += number(f.seconds, length); break;
      case 'f':
      case 'F': out += Fraction(f.milliseconds, length, c == 'F'); break;
      case 't':
        out += f.hours > 11 ? length == 2 ? signs.PM2 : signs.PM1 : length == 2 ? signs.AM2 : signs.AM1;
        break;
      case 'z': out += Offset(int((FromUtc(f).ms - date.ms) / 60000), length); break;
      case '%':
        if (length > 1) throw std::invalid_argument("Two percent signs in a date pattern");
        break;
      default: out += pattern.substr(at, size_t(length));
    }
    at = end;
  }
  return out;
}

}  // namespace base
