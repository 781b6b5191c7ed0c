// One pet that the player owns: its kind, its home, what it has eaten, and what it has earned since somebody
// last collected. Its level follows from the food.
#pragma once

#include "base/record/Record.h"

namespace larch {

using namespace util;

struct PlayerUnit : base::Record<PlayerUnit> {
  using Record::Record;

  int32_t HashId = -1;  // in the store; below 1 until it has been stored
  int32_t UnitId = 0, HostId = 0, CoinsStored = 0, XP = 0;
  Date LastCollected;

  template <class IO>
  void Fields(IO& io) {
    const int version = io.Version(4, 2);
    io.Int(UnitId, 10);
    io.Short(HostId);
    io.Date(LastCollected);
    io.Int(CoinsStored);
    if (version >= 2) io.Int(XP);
  }
};

}  // namespace larch
