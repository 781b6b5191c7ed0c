#include "platform/Tween.h"

#include <algorithm>
#include <cmath>

#include "platform/Runtime.h"

namespace platform {

double Eased(Easing easing, double t) {
  switch (easing) {
    case Easing::LINEAR: return t;
    case Easing::CUBIC_OUT: return 1 - (1 - t) * (1 - t) * (1 - t);
    case Easing::SINE_OUT: return std::sin(t * M_PI / 2);
  }
  return t;
}

Ref<Tween> Tween::Start(double seconds, Easing easing, double delay) {
  const Ref<Tween> tween = Make<Tween>(seconds, easing, delay);
  Runtime::Current().frames().addAndHold(tween);
  return tween;
}

Ref<Tween> Tween::moveValue(const Ref<Object>& target, std::function<double()> get,
                            std::function<void(double)> set, double end) {
  fMoves.push_back({target, std::move(get), std::move(set), 0, end});
  return RefTo(this);
}

void Tween::stop() { Runtime::Current().frames().remove(*this); }
bool Tween::isRunning() const { return Runtime::Current().frames().contains(*this); }

bool Tween::HasTargets() const {
  return std::all_of(fMoves.begin(), fMoves.end(), [](const Move& move) {
    const Ref<Object> target = move.target.lock();
    return target && !target->isDisposed();
  });
}

void Tween::Apply(double progress) {
  const double eased = Eased(fEasing, progress);
  for (size_t i = 0; i < fMoves.size(); ++i) {  // a setter may stop this tween, but not change its moves
    const Move& move = fMoves[i];
    if (const Ref<Object> target = move.target.lock())
      move.set(progress == 1 ? move.end : move.start + (move.end - move.start) * eased);
  }
}

void Tween::finish() {
  if (!isRunning()) return;
  const Ref<Tween> self = RefTo(this);
  stop();
  if (!HasTargets()) return;
  Apply(1);
  if (onUpdate) onUpdate();
  if (onComplete) onComplete();
}

void Tween::advanceTime(double seconds) {
  if (!HasTargets()) return stop();
  if (fDelay > 0) {
    fDelay -= seconds;
    if (fDelay > 1e-9) return;
    seconds = -fDelay;
    fDelay = 0;
  }
  if (!fHasBegun)
    for (Move& move : fMoves) move.start = move.get();
  fHasBegun = true;
  fElapsed += seconds;
  if (fElapsed >= fDuration - 1e-9) return finish();
  Apply(std::max(fElapsed, 0.0) / fDuration);
  if (onUpdate) onUpdate();
}

}  // namespace platform
