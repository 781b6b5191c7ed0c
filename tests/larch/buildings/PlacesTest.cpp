// What the bar of a building offers, by its kind and by what happens there. Arrows find a place by its
// number.
#include "larch/buildings/BuildingSlotData.h"
#include "tests/support/Errands.h"

using namespace larch;

namespace {

constexpr int kFernosaur = 156, kFirTree = 46;

Ref<anvil::AnvilTimer> SlotOf(Evening& e) { return e.home->DefaultSlot(); }
template <bool isDone>
void Hatch(Evening& e) {
  e.player.Do([] {
    PlayerSlots::Instance()->HatcherySlots().front()->Set(
        core::Config::ServerTime(), isDone ? 1 : 5000, HatchSlot::Create(Evening::kBramblehog)->GetBytes());
  });
}
template <bool isDone>
void Bake(Evening& e) {
  e.player.Do([&] {
    SlotOf(e)->Set(core::Config::ServerTime(), isDone ? 1 : 5000, GrowFoodSlot::Create(4)->GetBytes());
  });
}
template <bool isDone>
void Breed(Evening& e) {
  const Evening::Thing garden = e.home;
  for (int i = 0; i < 2; ++i) e.Own(PlayerUnits::IN_STORAGE);
  e.player.Do([&] {
    const PlayerUnits::Pets pets = PlayerUnits::Instance()->All();
    SlotOf(e)->Set(core::Config::ServerTime(), isDone ? 1 : 5000,
                   BreedSlot::Create(pets[0]->HashId, pets[1]->HashId, 1)->GetBytes());
  });
}
template <int seconds>
void Clear(Evening& e) {
  e.player.Do([&] { PlayerWorld::Instance()->BeginClear(*e.home, seconds); });
}
template <int pet>
void MoveIn(Evening& e) {
  e.player.Do([&] { PlayerUnits::Instance()->Insert(PlayerUnit::Create(pet, e.home->HashId)); });
}
template <int state>
void Be(Evening& e) {
  e.player.Do([&] {
    e.home->ConstructionState->State = state;
    e.home->ConstructionState->BegunBuilding = core::Config::ServerTime();
  });
}
using State = UniverseObjectState;

constexpr struct {
  int building;
  const char* places;
  void (*happens)(Evening& e) = nullptr;
} kCases[] = {
    {Building::NURSERY_1, "Add pet | Upgrade"},
    {Building::NURSERY_1, "Bramblehog > Speed up | Upgrade", Hatch<false>},
    {Building::NURSERY_1, "Bramblehog > Hatch | Upgrade", Hatch<true>},
    {kFirTree, "Clear"},
    {kFirTree, " > Speed up", Clear<5000>},
    {kFirTree, "Complete", Clear<1>},
    {Building::BREEDING_GARDEN, "Breed"},
    {Building::BREEDING_GARDEN, " > Speed up", Breed<false>},
    {Building::BREEDING_GARDEN, " > Hatch", Breed<true>},
    {Building::BAKERY_1, "Bake food | Upgrade"},
    {Building::BAKERY_1, " > Speed up | Upgrade", Bake<false>},
    {Building::BAKERY_1, "Complete | Upgrade", Bake<true>},
    {Building::HABITAT_EARTH, "Add pet | Add pet | Add pet | Collect | Upgrade"},
    {Building::HABITAT_EARTH, "Bramblehog > Feed | Add pet | Add pet | Collect | Upgrade", MoveIn<5>},
    {Building::HABITAT_EARTH, "Fernosaur > Feed | Add pet | Add pet | Collect | Collect | Upgrade",
     MoveIn<kFernosaur>},
    {Building::PET_MARKET, "Begin"},
    {Building::SKILLS_LIBRARY, "Skills"},
    {Building::LEGENDARY_PETS_ARTIFACT, "Artifacts"},
    {159, "Collections | Breeding lab"},
    {Building::FAVORITE_PET_GARDEN, "Pet"},
    {95, "Take a picture | Upgrade"},
    {200, ""},  // a flower bed
    {Building::PET_MARKET, "Speed up", Be<State::STATE_BUILDING>},
    {Building::PET_MARKET, "Ask for help", Be<State::STATE_WAITING_FOR_FRIENDS>},
    {Building::PET_MARKET, "", Be<State::STATE_STORAGE>},
};

std::string PlacesOf(Evening& e) {
  return e.player.Do([&] {
    std::string all;
    for (const Ref<BuildingSlotData>& place : BuildingSlotData::Of(e.home))
      all += (all.empty() ? "" : " | ") + place->Title + place->Caption +
             (place->Button.empty() ? "" : " > " + place->Button);
    return all;
  });
}

}  // namespace

TEST(BuildingSlotData, OffersWhatCanBeDone) {
  const GameServer at;
  int64_t player = 1000;
  for (const auto& [building, places, happens] : kCases) {
    Evening e(at, ++player);
    if (building == Building::NURSERY_1)
      e.home = e.player.Do([] { return PlayerWorld::Instance()->Hatchery(); });
    else
      e.Build(building);
    if (happens) happens(e);
    e.player.Wait(1500);
    EXPECT_EQ(places, PlacesOf(e)) << building;
  }
}
