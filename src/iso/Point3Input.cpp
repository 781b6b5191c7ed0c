#include "iso/Point3Input.h"

#include "platform/display/Touch.h"
#include "platform/native/NativeStage.h"

namespace iso {

using platform::KeyEvent, platform::NativeStage;

void Point3Input::Construct() {
  Object::Construct();
  const auto hearKey = [this](bool isDown) {
    return [this, isDown](const KeyEvent& key) {
      if (key.code == 'A' || key.code == 'Z') fVelocity.z = !isDown ? 0 : key.code == 'A' ? Zoom : -Zoom;
    };
  };
  const Ref<NativeStage> window = NativeStage::Current();
  Keep(window->onKeyDown.add(hearKey(true)));
  Keep(window->onKeyUp.add(hearKey(false)));
  Keep(window->onPointerLeave.add([this] { fVelocity.x = fVelocity.y = 0; }));
  Keep(fStage->onTouch.add([this](platform::TouchEvent& event) {
    const platform::Touch* touch = event.touchOn(*fStage);
    if (!touch) return;
    fVelocity.x = Direction(touch->now.x, fStage->width()) * Speed;
    fVelocity.y = Direction(touch->now.y, fStage->height()) * Speed;
  }));
}

double Point3Input::Direction(double at, double length) const {
  return at > length - fHitArea ? 1 : at < fHitArea ? -1 : 0;
}

void Point3Input::Update() {
  x += fVelocity.x;
  y += fVelocity.y;
  z += fVelocity.z;
}

}  // namespace iso
