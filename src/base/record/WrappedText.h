// Texts of the configuration that should not be read at a glance: Base64 over a record in which three random
// values come first. This is no protection: anyone can read them who knows the format.
#pragma once

#include <string>

namespace base {

std::string WrapText(const std::string& text);
std::string UnwrapText(const std::string& wrapped);  // throws for anything else

}  // namespace base
