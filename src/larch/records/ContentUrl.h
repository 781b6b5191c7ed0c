// Where the content server has a picture of this build:
//
//   ContentUrl("!i/!sk/0005-skill")
#pragma once

#include "core/SystemCore.h"
#include "platform/data/Package.h"

namespace larch {

inline std::string ContentUrl(const std::string& path) {
  return core::SystemCore::CDNUrl() + path + "." + platform::Package::ENDING;
}

}  // namespace larch
