// One thing that stands in the player's world, or lies in storage: a building, a decoration, an obstacle.
// Whoever changes it stores it:
//
//   home->IsFlipped = !home->IsFlipped;
//   PlayerWorld::Instance()->Update(home, [home](bool success) { home->Invalidate(); });
#pragma once

#include "larch/data/Building.h"
#include "larch/data/UniverseObjectState.h"

namespace larch {

struct PlayerUnit;

struct UniverseObject : base::Record<UniverseObject> {
  using Record::Record;

  int32_t HashId = -1;   // in the store; below 1 until it has been stored
  int32_t X = 0, Y = 0;  // its cell on the ground
  int32_t BuildingId = 0;
  Ref<UniverseObjectState> ConstructionState = Make<UniverseObjectState>();
  std::vector<int32_t> SlotIds;  // its places among the timed slots of the player
  bool IsFlipped = false;

  Var LastActionData;  // whatever the last action leaves for the next screen

  // The player's own, also during a visit; null when there is none.
  static Ref<UniverseObject> Get(int hashId);
  static Ref<UniverseObject> Create(const Building& building, int x, int y);  // its construction begins now

  Ref<Building> BuildingRef() const { return Building::Get(BuildingId); }
  // What a newer version of the game has written, or stands for a building that this one doesn't know, is
  // left as it is.
  bool IsKnown() const;
  bool IsStored() const { return ConstructionState->State == UniverseObjectState::STATE_STORAGE; }

  void SetRelatedSlot(int slotIndex);
  void ClearAndSetRelatedSlot(int slotIndex);

  // Pets. A home takes kinds of its element, as many as it has room for.
  std::vector<Ref<PlayerUnit>> HostedUnits() const;
  bool CanHost(const Unit& unit) const;
  bool CanHostNoLimits(const Unit& unit) const;

  // Something about it has changed: whoever shows it looks again.
  void Invalidate();
  Signal<const Ref<UniverseObject>&> OnInvalidated;

  template <class IO>
  void Fields(IO& io) {
    const int version = io.Version(4, 3);
    io.Byte(X);
    io.Byte(Y);
    io.Int(BuildingId, 12);
    io.Inner(ConstructionState);
    if (!ConstructionState) ConstructionState = Make<UniverseObjectState>();
    io.Count(SlotIds, 4);
    for (int32_t& slot : SlotIds) io.Short(slot);
    if (version >= 2) io.Bool(IsFlipped);
  }
};

}  // namespace larch
