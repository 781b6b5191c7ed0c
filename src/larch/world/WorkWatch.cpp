#include "larch/world/WorkWatch.h"

#include "larch/data/GlobalEvents.h"
#include "larch/rules/Grow.h"
#include "platform/Runtime.h"

namespace larch {

using platform::Runtime;

constexpr double kLongestWait = 600;  // s; the server's clock and the device's drift apart

static bool IsUnderWay(const UniverseObject& thing) {
  const std::string state = thing.State();
  return state == UniverseObject::STATE_CONSTRUCTING || state == UniverseObject::STATE_WORK_WORKING;
}

void WorkWatch::Construct() {
  const Ref<PlayerWorld>& world = PlayerWorld::Instance();
  for (const Ref<UniverseObject>& thing : world->AllToDisplay()) Watch(*thing);
  const auto watch = [this](const Ref<UniverseObject>& thing) { Watch(*thing); };
  Keep(world->OnUniverseObjectAdded.add(watch));
  Keep(world->OnUniverseObjectInvalidated.add(watch));
  Keep(world->OnModeChanged.add([this] {
    for (const auto& [id, timer] : std::map(fTimers)) Look(id);
  }));
}

// In other modes things say nothing of their work.
static bool CanLook() { return PlayerWorld::Instance()->Mode() == PlayerWorld::MODE_NORMAL; }

void WorkWatch::Watch(const UniverseObject& thing) {
  const int id = thing.HashId;
  if (!CanLook() || UniverseObject::Get(id).get() != &thing) return;
  Runtime::Current().clearTimeout(fTimers[id]);
  fTimers.erase(id);
  if (!IsUnderWay(thing)) return;
  const double seconds = std::clamp(thing.WorkSecondsLeft(), 0.2, kLongestWait);
  fTimers[id] =
      Runtime::Current().setTimeout(int64_t(seconds * 1000) + 1, WhileAlive(this, [this, id] { Look(id); }));
}

void WorkWatch::Look(int id) {
  if (!CanLook()) return;
  Runtime::Current().clearTimeout(fTimers[id]);
  fTimers.erase(id);
  const Ref<UniverseObject> thing = UniverseObject::Get(id);
  if (!thing) return;
  if (IsUnderWay(*thing)) return Watch(*thing);
  Tell(thing);
  thing->Invalidate();
}

void WorkWatch::Tell(const Ref<UniverseObject>& thing) {
  PlayerWorld& world = *PlayerWorld::Instance();
  const std::string state = thing->State();
  if (state == UniverseObject::STATE_WAITING_TO_FINALIZE) {
    world.OnBuildingConstructionCompleted.dispatch(thing);
    world.OnBuildingCompleteOrConstructionComplete.dispatch(thing);
  }
  if (state != UniverseObject::STATE_WORK_COMPLETE) return;
  if (thing->IsBreedBuilding()) GlobalEvents::OnBreedingComplete().dispatch(thing);
  if (thing->IsNursery()) GlobalEvents::OnUnitCompleteHatch().dispatch();
  world.OnUniverseObjectCompleteWork.dispatch(thing);
  if (thing->CanGrowFood()) Grow::OnFoodCompleted().dispatch();
}

void WorkWatch::DoDispose() {
  for (const auto& [id, timer] : fTimers) Runtime::Current().clearTimeout(timer);
  fTimers.clear();
}

}  // namespace larch
