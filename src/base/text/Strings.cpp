#include "base/text/Strings.h"

#include <regex>

#include "base/list/Property.h"
#include "base/text/DatePattern.h"
#include "base/text/LocalizationManager.h"
#include "base/text/NumberPattern.h"

namespace base {

std::string Strings::Align(const std::string& text, int width) {
  const std::u16string units = Utf16(text);
  const size_t wanted = size_t(std::abs(int64_t(width)));
  if (units.size() > wanted) return Utf8(units.substr(width < 0 ? 0 : units.size() - wanted, wanted));
  const std::string blanks(wanted - units.size(), ' ');
  return width < 0 ? text + blanks : blanks + text;
}

std::string Strings::Pad(double whole, int digits) { return base::Pad(whole, digits); }
std::string Strings::PadString(const std::string& text, int length) {
  return Repeat("0", length - int(Utf16(text).size())) + text;
}
std::string Strings::Repeat(const std::string& text, int times) {
  std::string all;
  while (times-- > 0) all += text;
  return all;
}

static void Render(std::string& out, std::string_view index, std::string_view pattern, const Var* values,
                   size_t count) {
  const int position = WholeNumber(index);
  const bool isPath = position == 0 && index != "0";
  if (!isPath && (position < 0 || size_t(position) >= count)) {
    out += "undefined";
    return;
  }
  const Var value = isPath ? Property::Of(std::string(index))->GetValue(count ? values[0] : Var())
                           : values[size_t(position)];
  if (pattern.empty())
    out += ToText(value);
  else if (const Date* date = std::get_if<Date>(&value))
    out += FormatDate(*date, pattern);
  else if (std::holds_alternative<double>(value) || std::holds_alternative<int64_t>(value))
    FormatNumber(out, ToNumber(value), pattern);
  else
    out += ToText(value);
}

std::string Strings::FormatValues(std::string_view pattern, const Var* values, size_t count) {
  std::string out;
  out.reserve(pattern.size() + 16);
  bool isAligned = false, isEscaped = false;  // from a backslash up to the next brace
  int width = 0;                              // the last one holds for the whole text
  for (size_t at = 0; at < pattern.size(); ++at) {
    const char c = pattern[at];
    if (c == '\\') {
      if (isEscaped) out += c;
      isEscaped = true;
    } else if (c != '{' || isEscaped) {
      out += c;
      if (c == '{') isEscaped = false;
    } else {
      const size_t end = pattern.find('}', at);
      if (end == std::string_view::npos) throw std::invalid_argument("Invalid format string.");
      const std::string_view placeholder = pattern.substr(at + 1, end - at - 1);
      const size_t colon = std::min(placeholder.find(':'), placeholder.size());
      const size_t comma = std::min(placeholder.find(','), colon);
      isAligned = comma < colon;
      if (isAligned) width = WholeNumber(placeholder.substr(comma + 1, colon - comma - 1));
      try {
        Render(out, placeholder.substr(0, comma), placeholder.substr(std::min(colon + 1, placeholder.size())),
               values, count);
      } catch (const std::exception&) {
        throw std::invalid_argument("Invalid format string.");
      }
      at = end;
    }
  }
  if (isAligned) out = Align(out, width);
  return out == "00" ? "0" : out;
}

struct DurationUnit {
  int seconds;
  Literal one, word, letter;  // in the language pack
  Literal english, initial;   // fixed
};
constexpr DurationUnit kUnits[] = {{1, "strings-sec", "strings-sec", "strings-s", "sec", "s"},
                                   {60, "strings-min", "strings-min", "strings-m", "mins", "m"},
                                   {60 * 60, "strings-hour", "strings-hours", "strings-h", "hours", "h"},
                                   {24 * 60 * 60, "strings-day", "strings-days", "strings-d", "days", "d"}};

// The pattern of one unit alone, or that of a unit and the next smaller one.
static std::string Duration(int seconds, auto alone, auto both) {
  size_t unit = 0;
  while (unit < 3 && seconds >= kUnits[unit + 1].seconds) ++unit;
  const DurationUnit& large = kUnits[unit];
  const int count = seconds / large.seconds;
  const int rest = unit == 0 ? 0 : seconds % large.seconds / kUnits[unit - 1].seconds;
  if (rest == 0) return Strings::Format(alone(large, count), count);
  return Strings::Format(both(large, kUnits[unit - 1]), count, rest);
}

using Unit = const DurationUnit&;

std::string Strings::SecondsToLit(int seconds) {
  return Duration(
      seconds, [](Unit unit, int count) { return "{0:0} " + Lang(count == 1 ? unit.one : unit.word); },
      [](Unit large, Unit small) { return "{0:0}" + Lang(large.letter) + " {1:00}" + Lang(small.letter); });
}

std::string Strings::SecondsToLitShort(int seconds) {
  return Duration(
      seconds, [](Unit unit, int) { return "{0:0}" + Lang(unit.letter); },
      [](Unit large, Unit small) { return "{0:0}" + large.initial + " {1:00}" + Lang(small.letter); });
}

std::string Strings::SecondsToLitHTML(int seconds, int fontSizeLarge, int fontSizeSmall) {
  const auto sized = [](int size, const std::string& text) {
    return "<font size='" + std::to_string(size) + "'>" + text + "</font>";
  };
  const std::string number = sized(fontSizeLarge, "{0:0}");
  return Duration(
      seconds, [&](Unit unit, int) { return number + " " + unit.english; },
      [&](Unit large, Unit small) {
        return number + large.initial + " " + sized(fontSizeSmall, "{1:00}" + std::string(small.initial));
      });
}

std::string Strings::ToCoolFormat(double number, int decimals, int min) {
  if (number < min) return Format("{0:,0}", number);
  constexpr const char* suffixes[] = {"", "k", "M", "G", "T"};
  size_t thousands = 0;
  for (; number > 999 && thousands + 1 < std::size(suffixes); ++thousands) number /= 1000;
  const std::string zeros(size_t(std::max(decimals, 0)), '0');
  return Format("{0:#" + (zeros.empty() ? "" : "." + zeros) + "}" + suffixes[thousands], number);
}

std::string Strings::DeepTrace(const Var& value, int level, bool useNewLine) {
  if (const std::string* text = std::get_if<std::string>(&value)) return *text;
  const std::string indent(size_t(std::max(level, 0)), useNewLine ? '\n' : '\t');
  std::string dump;
  const auto add = [&](const std::string& key, const Var& entry) {
    dump += indent + "[" + key + "] -> " + ToText(entry);
  };
  if (IsNull(value)) return dump;
  if (const Ref<Bag>* bag = std::get_if<Ref<Bag>>(&value))
    for (const auto& [key, entry] : **bag) add(key, entry);
  if (const Ref<Vars>* list = std::get_if<Ref<Vars>>(&value))
    for (size_t i = 0; i < (*list)->size(); ++i) add(std::to_string(i), (**list)[i]);
  return dump;
}

std::string Replace(const std::string& text, const std::string& search, const std::string& replacement) {
  return std::regex_replace(text, std::regex(search, std::regex::icase), replacement);
}

}  // namespace base
