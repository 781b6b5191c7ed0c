#include "shell/Version.h"

namespace shell {

const int Version::Build = BUILD_NUMBER;

std::string Version::Text() {
  return std::to_string(Major) + "." + std::to_string(Minor) + "." + std::to_string(Build);
}

}  // namespace shell
