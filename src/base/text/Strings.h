// Texts made of a pattern and values:
//
//   Strings::Format("{0:,0} of {1}", coins, name)      "1,234 of Milo"
//   Strings::Format("!ho/{0:0000}/", id)               "!ho/0007/"
//   Strings::Format("{0:HH:mm:ss}", date)              "09:05:07"
//   Strings::Format("{Owner.Name}", pet)               a property of the first value
//
// {index,alignment:pattern}; the patterns are told in NumberPattern.h and DatePattern.h.
#pragma once

#include <array>

#include "util/util.h"

namespace base {

using namespace util;

class Strings {
 public:
  // Throws std::invalid_argument for a pattern that cannot be followed.
  template <class... T>
  static std::string Format(std::string_view pattern, const T&... values) {
    const std::array<Var, sizeof...(T)> list = {ToVar(values)...};
    return FormatValues(pattern, list.data(), list.size());
  }
  static std::string Format(std::string_view pattern, const Vars& values) {
    return FormatValues(pattern, values.data(), values.size());
  }
  // Cut or filled with blanks to so many letters: a positive width keeps the end, a negative one the start.
  static std::string Align(const std::string& text, int width);
  static std::string Pad(double whole, int digits);                   // "0007", "-07"
  static std::string PadString(const std::string& text, int length);  // with zeros, too
  static std::string Repeat(const std::string& text, int times);

  // "2 hours", "1h 05m": one unit, or two of which the second has two digits. The words come from the
  // language pack.
  static std::string SecondsToLit(int seconds);
  static std::string SecondsToLitShort(int seconds);  // "2h", "1h 05m"
  // In English, the numbers in two sizes.
  static std::string SecondsToLitHTML(int seconds, int fontSizeLarge = 16, int fontSizeSmall = 13);
  // "5,000" below `min`, "123.5k" from there.
  static std::string ToCoolFormat(double number, int decimals = 1, int min = 0);
  // The entries of a bag or list for the log, one level deep; "" for anything else but a text.
  static std::string DeepTrace(const Var& value, int level = 0, bool useNewLine = false);

 private:
  static std::string FormatValues(std::string_view pattern, const Var* values, size_t count);
};

// Every place that the regular expression fits, in capitals or not; throws for one that is none.
std::string Replace(const std::string& text, const std::string& search, const std::string& replacement);

}  // namespace base
