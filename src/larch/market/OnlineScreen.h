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

// Who presses twice on what is too dear doesn't mean what lies there since, for real money.
inline void WakeSlowly(const Ref<DisplayObject>& seller) {
  constexpr int64_t kSecondPress = 500;  // ms
  seller->setTouchable(false);
  platform::Runtime::Current().setTimeout(
      kSecondPress, WhileAlive(seller.get(), [seller = seller.get()] { seller->setTouchable(true); }));
}

}  // namespace larch
