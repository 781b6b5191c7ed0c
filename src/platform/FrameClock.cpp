#include "platform/FrameClock.h"

namespace platform {

void FrameClock::Join(const Ref<Animatable>& object, int every, Ref<Animatable> held) {
  if (!object || contains(*object)) return;
  object->fPlace = fMembers.size();
  fMembers.push_back({object, object.get(), std::move(held), every, fTick});
}

bool FrameClock::contains(const Animatable& object) const {
  if (object.fPlace >= fMembers.size()) return false;
  const Member& member = fMembers[object.fPlace];
  return member.address == &object && !member.object.expired();
}

void FrameClock::remove(const Animatable& object) {
  if (!contains(object)) return;
  Member& member = fMembers[object.fPlace];
  member.object.reset();  // the place goes at the next tick: a walk may be under way
  member.address = nullptr;
  const Ref<Animatable> held = std::move(member.held);
}

void FrameClock::ForgetGone() {
  size_t kept = 0;
  for (size_t i = 0; i < fMembers.size(); ++i) {
    if (fMembers[i].object.expired()) continue;
    fMembers[i].address->fPlace = kept;
    if (kept != i) fMembers[kept] = std::move(fMembers[i]);
    ++kept;
  }
  fMembers.resize(kept);
}

void FrameClock::advance(double seconds, const Caller& guarded) {
  ForgetGone();
  ++fTick;
  for (const bool isLate : {false, true}) {
    for (size_t i = 0; i < fMembers.size(); ++i) {  // by index: members may join and leave meanwhile
      const Member& member = fMembers[i];
      if ((member.every == 0) != isLate || (!isLate && member.joined == fTick)) continue;
      if (!isLate && (fTick - member.joined) % member.every != 0) continue;
      const Ref<Animatable> object = member.object.lock();
      if (object) guarded([&] { object->advanceTime(seconds); });
    }
  }
}

}  // namespace platform
