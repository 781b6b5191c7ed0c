// Texts are UTF-8; where something counts, cuts or indexes letters it goes through 16-bit units.
#pragma once

#include <ostream>
#include <string>
#include <string_view>

namespace util {

// A constant text that also turns into a std::string by itself.
struct Literal : std::string_view {
  using basic_string_view::basic_string_view;
  constexpr Literal(const char* text) : std::string_view(text) {}
  operator std::string() const { return std::string(data(), size()); }
  friend std::string operator+(std::string a, Literal b) { return a.append(b); }
  friend std::string operator+(Literal a, std::string_view b) { return std::string(a).append(b); }
};

// Lone surrogates survive both ways; damaged UTF-8 reads as U+FFFD.
std::u16string Utf16(std::string_view text);
std::string Utf8(std::u16string_view units);
std::u32string Characters(std::string_view text);  // whole code points

void AppendUtf8(std::string& text, char32_t codePoint);
// The code point at `at`, which moves behind it.
char32_t NextCodePoint(std::string_view text, size_t& at);

std::string_view Trimmed(std::string_view text);
std::string EscapedXml(std::string_view text);  // safe between tags and in quotes

}  // namespace util
