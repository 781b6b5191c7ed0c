#include "larch/data/UniverseObject.h"

#include "larch/data/PlayerUnits.h"
#include "larch/data/PlayerWorld.h"
#include "larch/data/Unit.h"

namespace larch {

Ref<UniverseObject> UniverseObject::Get(int hashId) { return PlayerWorld::Instance()->Get(hashId); }

Ref<UniverseObject> UniverseObject::Create(const Building& building, int x, int y) {
  const Ref<UniverseObject> made = Make<UniverseObject>();
  made->X = x;
  made->Y = y;
  made->BuildingId = building.Id;
  made->ConstructionState->BeginBuild(building.BuildRequiredFriends());
  return made;
}

bool UniverseObject::IsKnown() const {
  return !IsOfUnknownVersion() && !ConstructionState->IsOfUnknownVersion() && BuildingRef();
}

void UniverseObject::SetRelatedSlot(int slotIndex) {
  if (std::find(SlotIds.begin(), SlotIds.end(), slotIndex) == SlotIds.end()) SlotIds.push_back(slotIndex);
}
void UniverseObject::ClearAndSetRelatedSlot(int slotIndex) { SlotIds = {slotIndex}; }

std::vector<Ref<PlayerUnit>> UniverseObject::HostedUnits() const {
  std::vector<Ref<PlayerUnit>> pets;
  for (const Ref<PlayerUnit>& pet : PlayerUnits::Instance()->All())
    if (pet->HostId == HashId) pets.push_back(pet);
  return pets;
}

bool UniverseObject::CanHost(const Unit& unit) const {
  return CanHostNoLimits(unit) && int(HostedUnits().size()) < BuildingRef()->MaxHostedUnits();
}
bool UniverseObject::CanHostNoLimits(const Unit& unit) const {
  return BuildingRef()->CanHost(unit) && !IsStored();
}

void UniverseObject::Invalidate() {
  const Ref<UniverseObject> self = RefTo(this);
  Guard(Log::LEVEL_ERROR, "Failed to dispatch OnInvalidated, error=", [&] { OnInvalidated.dispatch(self); });
  Guard(Log::LEVEL_ERROR, "Failed to dispatch PlayerWorld.Instance.OnUniverseObjectInvalidated, error=", [&] {
    PlayerWorld::Instance()->OnUniverseObjectInvalidated.dispatch(self);
  });
}

}  // namespace larch
