// What the program may know of the machine it runs on. The host sets it before the first turn.
#pragma once

#include "util/util.h"

namespace platform {

using namespace util;

struct Device {
  static Device& Current() { return Context::Of<Device>(); }

  bool isInPage = true;  // a game in a web page, with a mouse; else an installed one, with fingers
  std::string system = "Linux";
  bool isAndroid() const { return system == "android"; }
  int dpi = 96;
  int fullScreenWidth = 1280, fullScreenHeight = 720;
};

}  // namespace platform
