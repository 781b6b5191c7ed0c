// Which build of the game this is.
#pragma once

#include <string>

namespace shell {

struct Version {
  static constexpr int Major = 1, Minor = 3, Revision = 0;
  static const int Build;
  static std::string Text();       // "1.3.100"
  static std::string Timestamp();  // of the build: "29/03/2026 12:36:05 AM"
};

}  // namespace shell
