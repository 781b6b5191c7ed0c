// The two records that a player has most of.
#pragma once

#include "base/record/Record.h"

namespace bench {

using namespace util;
using base::Record;

struct Pet : Record<Pet> {
  using Record::Record;
  int32_t HashId = -1;  // its number in the store
  int32_t Kind = 0, Host = 0, Coins = 0, XP = 0;
  Date LastCollected;
  void Fields(auto& io) {
    io.Version(4, 2);
    io.Int(Kind, 10);
    io.Short(Host);
    io.Date(LastCollected);
    io.Int(Coins);
    io.Int(XP);
  }
};

struct BuildState : Record<BuildState> {
  using Record::Record;
  static constexpr int kWaits = 1, kBuilds = 2, kComplete = 7;
  int32_t State = 0;
  std::vector<int64_t> Friends;
  Date Begun;
  void Fields(auto& io) {
    io.Version(5, 1);
    io.Int(State, 4);
    if (State == kWaits) {
      io.Count(Friends, 6);
      for (int64_t& uid : Friends) io.Long(uid);
    }
    if (State == kBuilds) io.Date(Begun);
  }
};

struct WorldObject : Record<WorldObject> {
  using Record::Record;
  int32_t HashId = -1;
  int32_t X = 0, Y = 0, Building = 0;
  Ref<BuildState> State;
  std::vector<int32_t> Slots;
  bool Flipped = false;
  void Fields(auto& io) {
    io.Version(4, 3);
    io.Byte(X);
    io.Byte(Y);
    io.Int(Building, 12);
    io.Inner(State);
    io.Count(Slots, 4);
    for (int32_t& slot : Slots) io.Short(slot);
    io.Bool(Flipped);
  }
};

}  // namespace bench
