#include "larch/data/PlayerUnits.h"

#include "base/DateUtil.h"
#include "larch/data/EAnvilObjects.h"

namespace larch {

namespace {
struct Statics {
  Ref<PlayerUnits> instance;
};
}  // namespace

const Ref<PlayerUnits>& PlayerUnits::Instance() { return Context::Of<Statics>().instance; }

void PlayerUnits::Construct() {
  Context::Of<Statics>().instance = RefTo(this);
  fPets = Make<anvil::SyncedAnvilHash<PlayerUnit>>(EAnvilHash::PLAYER_UNIT);
  Keep(fPets->OnInit.add([this] { DispatchInit(); }));
}

Ref<anvil::AnvilCommand> PlayerUnits::Award(int unitId, const Ref<anvil::AnvilTransaction>& transaction) {
  const Ref<PlayerUnit> pet = Make<PlayerUnit>();
  pet->UnitId = unitId;
  pet->LastCollected = base::DateUtil::Now();
  fPets->Insert(pet, nullptr, transaction);
  return transaction->Commands().back();
}

void PlayerUnits::Remove(int hashId) { fPets->Remove(hashId); }

}  // namespace larch
