// An atlas of the interface that a build carries with it, for each density that it serves ("m", "h", "xh").
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

class IThemeGFXProvider {
 public:
  virtual ~IThemeGFXProvider() = default;
  virtual std::optional<Bytes> GetGFX(const std::string& density) const = 0;  // its picture
  virtual std::optional<Bytes> GetXML(const std::string& density) const = 0;  // where its frames are
};

}  // namespace ui
