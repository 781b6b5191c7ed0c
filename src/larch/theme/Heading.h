// A text that also stands within sentences, as a title or on a tab: "coins" is "Coins" there.
#pragma once

#include <string>

namespace larch {

inline std::string Heading(std::string text) {
  if (!text.empty() && text[0] >= 'a' && text[0] <= 'z') text[0] += 'A' - 'a';
  return text;
}

}  // namespace larch
