// The functions that are running, innermost first, one a line; for the log. While an error is being handled,
// those that were running when it was thrown.
#pragma once

#include <string>

namespace platform {

std::string StackTrace();

}  // namespace platform
