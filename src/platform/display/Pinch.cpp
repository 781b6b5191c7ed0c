#include "platform/display/Pinch.h"

#include "platform/Device.h"
#include "platform/display/Display.h"

namespace platform {

constexpr double kInchesToBegin = 0.04;

void Pinch::Construct() {
  Touches* touches = Display::Current().touches();
  if (!touches) throw std::logic_error("The display has not started");
  Keep(touches->onTouch.add([this](TouchEvent& event) { Hear(event); }));
}

static double Ratio(double now, double before) { return now > 0 && before > 0 ? now / before : 1; }

void Pinch::Hear(const TouchEvent& event) {
  const Ref<DisplayObject> view = fView.lock();
  if (!view) return;
  const Ref<Pinch> self = RefTo(this);  // the handler may let go of it
  std::vector<Touch> fingers = event.touchesOn(*view);
  std::erase_if(fingers, [](const Touch& touch) { return !touch.isDown(); });
  if (fingers.size() != 2) {
    fSpread.reset();
    if (std::exchange(fIsPinching, false)) fHandler({Phase::ENDED, 1, 1});
    return;
  }
  const Point spread{std::abs(fingers[0].now.x - fingers[1].now.x),
                     std::abs(fingers[0].now.y - fingers[1].now.y)};
  if (!fSpread) fSpread = spread;
  const double now = std::hypot(spread.x, spread.y), before = std::hypot(fSpread->x, fSpread->y);
  if (fIsPinching) {
    if (now == before) return;
    const Point former = std::exchange(*fSpread, spread);
    if (fLockAspect)
      fHandler({Phase::CHANGED, Ratio(now, before), Ratio(now, before)});
    else
      fHandler({Phase::CHANGED, Ratio(spread.x, former.x), Ratio(spread.y, former.y)});
  } else if (std::abs(now - before) * Display::Current().contentScaleFactor() >=
             kInchesToBegin * Device::Current().dpi) {
    fIsPinching = true;
    fSpread = spread;
    fHandler({Phase::BEGAN, 1, 1});
  }
}

}  // namespace platform
