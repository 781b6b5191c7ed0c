#include "larch/rules/WrongDates.h"

#include "core/Config.h"
#include "core/NetConnectivity.h"
#include "larch/player/PlayerSlots.h"
#include "larch/player/PlayerUnits.h"
#include "larch/player/PlayerWorld.h"
#include "larch/records/CResource.h"
#include "platform/Runtime.h"

namespace larch {

using core::Config, core::NetConnectivity;

constexpr int64_t kUntilTimeIsKnown = 1000;  // ms

static bool IsAhead(const Date& begin) { return begin.ms > Config::ServerTime().ms + WrongDates::DRIFT; }

static void Mend(const Ref<anvil::AnvilTimer>& timer) {
  if (timer && timer->IsActive() && IsAhead(*timer->BeginDate()))
    timer->Set(Config::ServerTime(), timer->Delay(), timer->Data());
}

void WrongDates::Mend() {
  if (!NetConnectivity::IsConnected()) return;
  for (const int type : {CResource::HATCH_SLOT, CResource::BREED_SLOT, CResource::GROW_FOOD_SLOT})
    for (const Ref<anvil::AnvilTimer>& slot : PlayerSlots::Instance()->GetSlots(type)) larch::Mend(slot);
  for (const Ref<PlayerUnit>& pet : PlayerUnits::Instance()->All())
    if (IsAhead(pet->LastCollected)) {
      pet->LastCollected = Config::ServerTime();
      PlayerUnits::Instance()->DoUpdate(pet);
    }
  for (const Ref<UniverseObject>& thing : PlayerWorld::Instance()->All()) {
    larch::Mend(PlayerWorld::Instance()->GetRemovableObjectTimer(thing->HashId));
    UniverseObjectState& state = *thing->ConstructionState;
    if (state.State != UniverseObjectState::STATE_BUILDING || !IsAhead(state.BegunBuilding)) continue;
    state.BegunBuilding = Config::ServerTime();
    PlayerWorld::Instance()->DoUpdateDirect(thing, [thing](bool) { thing->Invalidate(); });
  }
}

void WrongDates::MendWhenOnline() {
  Mend();
  PlayerWorld::Instance()->Keep(NetConnectivity::OnChanged().add(
      [] { platform::Runtime::Current().setTimeout(kUntilTimeIsKnown, Mend); }));
}

}  // namespace larch
