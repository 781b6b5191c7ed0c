// A text that also stands within sentences, as a title or on a tab: "coins" is "Coins" there.
#pragma once

#include <string>

namespace larch {

std::string Heading(std::string text);

}  // namespace larch
