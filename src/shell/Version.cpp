#include "shell/Version.h"

#include "base/text/Strings.h"

namespace shell {

const int Version::Build = BUILD_NUMBER;

std::string Version::Text() {
  return std::to_string(Major) + "." + std::to_string(Minor) + "." + std::to_string(Build);
}

std::string Version::Timestamp() {
  return base::Strings::Format("{0:dd/MM/yyyy hh:mm:ss tt}", util::Date{BUILD_TIME * int64_t(1000)});
}

}  // namespace shell
