// Which pictures suit a device's screen. They are made for screens of 3:2; a wider one keeps a margin at both
// ends.
#pragma once

#include "core/SystemCore.h"

namespace core {

struct WidestScreens {  // for each density, in pixels and without margins
  int m = 1280, h = 1920, xh = 2560;
};

struct Density {
  static Density Of(int screenWidth, int screenHeight, const WidestScreens& widest = {});

  int level = 1;                          // 1 to 4
  int width = 0, height = 0, margin = 0;  // in pixels of the screen, held level

  Literal Name() const;  // "m", "h", "xh" or "xxh"
  SystemCore::Values Values(const std::string& contentRoot) const;
};

}  // namespace core
