// What a timed slot is busy with: the pet that hatches, the pair that breeds, or the food that bakes. Kept in
// its timer.
//
//   slot->Set(now, seconds, HatchSlot::Create(unit->Id)->GetBytes());
//   const int unitId = ReadSlot<HatchSlot>(*slot)->UnitId;
#pragma once

#include "anvil/AnvilTimer.h"

namespace larch {

using namespace util;

struct HatchSlot : base::Record<HatchSlot> {
  using Record::Record;
  int32_t UnitId = -1;

  static Ref<HatchSlot> Create(int unitId);
  bool HasData() const { return UnitId > 0; }

  template <class IO>
  void Fields(IO& io) {
    io.Version(3, 1);
    io.Int(UnitId, 10);
  }
};

struct BreedSlot : base::Record<BreedSlot> {
  using Record::Record;
  int32_t PlayerUnitId1 = -1, PlayerUnitId2 = -1;  // the parents' numbers
  int32_t ResultUnitId = -1;

  static Ref<BreedSlot> Create(int playerUnitId1, int playerUnitId2, int resultUnitId);
  bool HasData() const { return PlayerUnitId1 > 0 && PlayerUnitId2 > 0 && ResultUnitId > 0; }

  // Version 2 has room for the numbers of those who have had more than a thousand pets.
  template <class IO>
  void Fields(IO& io) {
    constexpr bool kReads = requires { io.GetInt(); };
    const bool isWide = std::max(PlayerUnitId1, PlayerUnitId2) >= 1 << 10;
    const int bits = io.Version(3, kReads || isWide ? 2 : 1) == 1 ? 10 : 32;
    io.Int(PlayerUnitId1, bits);
    io.Int(PlayerUnitId2, bits);
    io.Int(ResultUnitId, 10);
  }
};

struct GrowFoodSlot : base::Record<GrowFoodSlot> {
  using Record::Record;
  int32_t FoodId = -1;

  static Ref<GrowFoodSlot> Create(int foodId);
  bool HasData() const { return FoodId > 0; }

  template <class IO>
  void Fields(IO& io) {
    io.Version(3, 1);
    io.Int(FoodId, 5);
  }
};

// An empty one when there is nothing, or nothing that can be read.
template <class T>
Ref<T> ReadSlot(const Bytes& data) {
  const Ref<T> read = Make<T>();
  return Guard(Log::LEVEL_WARNING, "Failed to read what a slot is busy with, e=", [&] { read->Parse(data); })
             ? read
             : Make<T>();
}
template <class T>
Ref<T> ReadSlot(const anvil::AnvilTimer& slot) {
  return ReadSlot<T>(slot.Data());
}

}  // namespace larch
