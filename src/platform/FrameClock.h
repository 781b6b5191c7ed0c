// Calls what moves, once a tick of 1/60 s, in order of joining; then the late phase, in which the
// toolkit draws what changed.
#pragma once

#include <functional>
#include <vector>

#include "util/util.h"

namespace platform {

using namespace util;

class Animatable {
 public:
  virtual ~Animatable() = default;
  virtual void advanceTime(double seconds) = 0;

 private:
  friend class FrameClock;
  mutable size_t fPlace = 0;  // among the clock's members
};

class FrameClock {
 public:
  // Joining twice is joining once. `every` = 2 calls on every second tick only. What joins during a tick runs
  // from the next one on; the late phase alone takes newcomers at once.
  void add(const Ref<Animatable>& object, int every = 1) { Join(object, every, nullptr); }
  void addLate(const Ref<Animatable>& object) { Join(object, 0, nullptr); }
  // For what lives only through the clock.
  void addAndHold(const Ref<Animatable>& object, int every = 1) { Join(object, every, object); }
  void remove(const Animatable& object);
  bool contains(const Animatable& object) const;
  size_t count() const { return fMembers.size(); }
  int64_t tick() const { return fTick; }  // counted from the first

  using Caller = std::function<void(const std::function<void()>&)>;
  void advance(double seconds, const Caller& guarded);

 private:
  struct Member {
    Weak<Animatable> object;
    const Animatable* address;  // compared only
    Ref<Animatable> held;
    int every;  // 0 = late
    int64_t joined;
  };
  void Join(const Ref<Animatable>& object, int every, Ref<Animatable> held);
  void ForgetGone();

  std::vector<Member> fMembers;
  int64_t fTick = 0;
};

}  // namespace platform
