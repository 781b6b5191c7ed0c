// Texts of the configuration that should not be read at a glance: Base64 over a record in which three random
// values come first. This hides nothing from anybody who looks closer.
#pragma once

#include <string>

namespace base {

std::string WrapText(const std::string& text);
std::string UnwrapText(const std::string& wrapped);  // throws for anything else

}  // namespace base
