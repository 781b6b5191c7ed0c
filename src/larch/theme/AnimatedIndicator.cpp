#include "larch/theme/AnimatedIndicator.h"

#include "platform/Runtime.h"

namespace larch {

void AnimatedIndicator::Construct() {
  UIControl::Construct();
  const auto clock = []() -> platform::FrameClock& { return platform::Runtime::Current().frames(); };
  Keep(onAddedToStage.add([this, clock] { clock().add(RefTo(this)); }));
  Keep(onRemovedFromStage.add([this, clock] { clock().remove(*this); }));
}

void AnimatedIndicator::Initialize() {
  addChild(fPicture);
  SetSize(fSize.x + fRange, fSize.y);
  advanceTime(0);
}

void AnimatedIndicator::advanceTime(double seconds) {
  fElapsed = std::fmod(fElapsed + seconds, 2 * fSeconds);
  const double way = 1 - std::abs(1 - fElapsed / fSeconds);
  fPicture->setX((fIsMirrored ? 1 - way : way) * fRange);
}

}  // namespace larch
