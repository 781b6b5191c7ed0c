// A screen that is of use only with a connection: without one its window doesn't open, and the player reads
// why.
#pragma once

#include "core/NetConnectivity.h"
#include "larch/theme/ScreenWords.h"
#include "ui/UIRequirementManager.h"

namespace larch {

class OnlineScreen : public Screen {
 public:
  void Construct() override {
    Screen::Construct();
    core::NetConnectivity::Check();
    Require(ui::EUIRequirement::INTERNET);  // before there is a window, which takes it over
  }
};

}  // namespace larch
