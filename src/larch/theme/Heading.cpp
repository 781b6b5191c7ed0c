#include "larch/theme/Heading.h"

#include <cstdint>

namespace larch {

std::string Heading(std::string text) {
  size_t at = 0;
  while (text.compare(at, 2, "¡") == 0 || text.compare(at, 2, "¿") == 0) at += 2;
  if (at >= text.size()) return text;
  if (text[at] >= 'a' && text[at] <= 'z') {
    text[at] += 'A' - 'a';
  } else if (at + 1 < text.size()) {  // two bytes, as accents and Cyrillic letters have
    const uint8_t lead = uint8_t(text[at]), letter = uint8_t(text[at + 1]);
    const auto be = [&](int first, int second) { text[at] = char(first), text[at + 1] = char(second); };
    if (lead == 0xC3 && letter >= 0xA0) be(lead, letter - 0x20);                          // á
    if (lead == 0xD0 && letter >= 0xB0) be(lead, letter - 0x20);                          // а to п
    if (lead == 0xD1) letter < 0x90 ? be(0xD0, letter + 0x20) : be(0xD0, letter - 0x10);  // р to я, ё
  }
  return text;
}

}  // namespace larch
