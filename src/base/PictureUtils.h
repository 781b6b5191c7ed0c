#pragma once

#include <string>

namespace base {

struct PictureUtils {
  // What follows the last dot of an address, or all of it without a dot.
  static std::string GetExtension(const std::string& url) { return url.substr(url.rfind('.') + 1); }
};

}  // namespace base
