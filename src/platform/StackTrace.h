// The functions that are running, innermost first, one a line; for the log.
#pragma once

#include <string>

namespace platform {

std::string StackTrace();

}  // namespace platform
