#include "platform/FrameClock.h"

namespace platform {

void FrameClock::Join(const Ref<Animatable>& object, int every, Ref<Animatable> held) {
  if (!object || contains(*object)) return;
  fMembers.push_back({object, object.get(), std::move(held), every, fTick});
}

bool FrameClock::contains(const Animatable& object) const {
  for (const Member& member : fMembers)
    if (member.address == &object && !member.object.expired()) return true;
  return false;
}

void FrameClock::remove(const Animatable& object) {
  for (Member& member : fMembers) {
    if (member.address != &object) continue;
    member.object.reset();  // the place goes at the next tick: a walk may be under way
    member.address = nullptr;
    const Ref<Animatable> held = std::move(member.held);
    return;
  }
}

void FrameClock::advance(double seconds, const Caller& guarded) {
  std::erase_if(fMembers, [](const Member& m) { return m.object.expired(); });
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
