// Two fingers moving apart or together over an object. Heard before the display tree hears of the touches, so
// that listeners can end a drag in time.
#pragma once

#include "platform/display/Touch.h"

namespace platform {

class Pinch : public Object {
 public:
  enum class Phase { BEGAN, CHANGED, ENDED };
  struct Change {
    Phase phase;
    double scaleX, scaleY;  // since the event before; 1 when it begins and ends
  };
  using Handler = std::function<void(const Change&)>;

  Pinch(const Ref<DisplayObject>& view, Handler handler, bool lockAspect = true)
      : fView(view), fHandler(std::move(handler)), fLockAspect(lockAspect) {}
  void Construct() override;  // throws before the display has started

 private:
  void Hear(const TouchEvent& event);

  Weak<DisplayObject> fView;
  Handler fHandler;
  bool fLockAspect, fIsPinching = false;
  std::optional<Point> fSpread;  // of the fingers, at the last event; none without two of them
};

}  // namespace platform
