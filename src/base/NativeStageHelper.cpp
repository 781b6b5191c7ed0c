#include "base/NativeStageHelper.h"

#include "platform/display/Display.h"
#include "platform/native/NativeStage.h"

namespace base {

using namespace util;
using namespace platform;

static bool IsHit(const Ref<DisplayObject>& target, const Point& inWindow) {
  const Display& display = Display::Current();
  if (!target || !display.stage()) return false;
  Ref<DisplayObject> hit = display.stage()->hitTest(display.toStage(inWindow), true);
  while (hit && hit != target) hit = hit->parent();
  return hit != nullptr;
}

Connection NativeStageHelper::RegisterButton(const Ref<DisplayObject>& target,
                                             std::function<void()> callback) {
  return NativeStage::Current()->onClick.add(
      [target = Weak<DisplayObject>(target), callback = std::move(callback)](const Point& at) {
        if (IsHit(target.lock(), at)) callback();
      });
}

}  // namespace base
