// Moves values to their ends over time, on the frame clock.
//
//   Tween::Start(0.3, Easing::CUBIC_OUT)->move(sprite, &Sprite::x, &Sprite::setX, 100)->onComplete = …;
//
// Start values are read at the first tick; the exact end is set before onComplete. A tween whose target is
// gone or disposed ends silently. A later tween on the same property writes last and so wins.
#pragma once

#include <functional>
#include <vector>

#include "platform/FrameClock.h"

namespace platform {

enum class Easing { LINEAR, CUBIC_OUT, SINE_OUT };
double Eased(Easing easing, double t);

class Tween : public Object, public Animatable {
 public:
  Tween(double seconds, Easing easing, double delay) : fDuration(seconds), fDelay(delay), fEasing(easing) {}
  static Ref<Tween> Start(double seconds, Easing easing = Easing::CUBIC_OUT, double delay = 0);

  template <class T, class Get, class Set>
  Ref<Tween> move(const Ref<T>& target, Get get, Set set, double end) {
    T* t = target.get();
    return moveValue(
        target, [t, get] { return double(std::invoke(get, *t)); },
        [t, set](double v) { std::invoke(set, *t, v); }, end);
  }
  Ref<Tween> moveValue(const Ref<Object>& target, std::function<double()> get,
                       std::function<void(double)> set, double end);

  void stop();    // stays where it is and never completes
  void finish();  // jumps to the end, onComplete included; nothing when it has ended or was stopped
  bool isRunning() const;

  std::function<void()> onUpdate, onComplete;

  void advanceTime(double seconds) override;

 private:
  struct Move {
    Weak<Object> target;
    std::function<double()> get;
    std::function<void(double)> set;
    double start, end;
  };
  void Apply(double progress);
  bool HasTargets() const;

  std::vector<Move> fMoves;
  double fDuration, fDelay, fElapsed = 0;
  Easing fEasing;
  bool fHasBegun = false;
};

}  // namespace platform
