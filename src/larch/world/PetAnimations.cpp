#include "larch/world/PetAnimations.h"

#include "base/RNG.h"
#include "platform/Runtime.h"

namespace larch {

using assets::DynamicClip;

template <class F>
static void After(DynamicClip& clip, int ms, F act) {
  platform::Runtime::Current().setTimeout(ms, WhileAlive(&clip, [&clip, act] { act(clip); }));
}

static void BlinkWithin(DynamicClip& pet, int leastMs, int mostMs) {
  After(pet, base::RNG::GetRandomInt(leastMs, mostMs), [](DynamicClip& blinking) {
    blinking.DoOnRewind = [&blinking] {
      blinking.Pause(0);
      BlinkWithin(blinking, 2000, 8000);
    };
    blinking.Repeat();
  });
}
void PetBlink(const Ref<DynamicClip>& pet) { BlinkWithin(*pet, 1000, 4000); }

constexpr int kViews = 4, kViewMs = 1500;

static void Turn(DynamicClip& unit, int view) {
  After(unit, kViewMs, [view](DynamicClip& turning) {
    turning.Pause(view);
    Turn(turning, (view + 1) % kViews);
  });
}
void UnitRotate(const Ref<DynamicClip>& unit) { Turn(*unit, 0); }

}  // namespace larch
