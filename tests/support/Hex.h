// Bytes as people write them down: hex digits, blanks anywhere, texts in quotes.
#pragma once

#include "util/util.h"

inline util::Bytes FromHex(std::string_view text) {
  util::Bytes bytes;
  bool isQuoted = false;
  std::string digits;
  for (const char c : text) {
    if (c == '"')
      isQuoted = !isQuoted;
    else if (isQuoted)
      bytes.push_back(uint8_t(c));
    else if (c != ' ')
      digits += c;
    if (digits.size() < 2) continue;
    bytes.push_back(uint8_t(std::stoi(digits, nullptr, 16)));
    digits.clear();
  }
  return bytes;
}

inline std::string ToHex(const util::Bytes& bytes) {
  std::string text;
  for (const uint8_t byte : bytes)
    for (const int nibble : {byte >> 4, byte & 15}) text += "0123456789ABCDEF"[nibble];
  return text;
}
