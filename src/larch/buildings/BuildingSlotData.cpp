#include "larch/buildings/BuildingSlotData.h"

#include "base/text/LocalizationManager.h"
#include "base/text/Strings.h"
#include "core/SystemCore.h"
#include "larch/buildings/Removal.h"
#include "larch/data/Food.h"
#include "larch/data/IScreens.h"
#include "larch/data/IUniverseObjectDataProvider.h"
#include "larch/data/PlayerSlots.h"
#include "larch/rules/Breed.h"
#include "larch/rules/Grow.h"
#include "larch/theme/LarchTheme.h"
#include "larch/world/Cosmos.h"
#include "larch/world/ObjectActions.h"

namespace larch {

using anvil::AnvilTimer;
using base::Lang, base::Strings;

namespace {

using Thing = Ref<UniverseObject>;
using Slot = Ref<BuildingSlotData>;
using Slots = std::vector<Slot>;

Slot Offer(const std::string& caption, const std::string& icon, std::function<void()> press) {
  const Slot slot = Make<BuildingSlotData>();
  slot->Caption = caption;
  slot->Atlas = "ui";
  slot->Icon = icon;
  slot->Press = std::move(press);
  return slot;
}

void ShowProgressOf(const Slot& slot, const Thing& thing) {
  slot->Progress = [thing] { return thing->Progress(); };
  slot->TimeLeft = [thing] { return thing->ProgressText(); };
}

bool IsBusy(const Ref<AnvilTimer>& timer) { return timer && timer->IsValid() && !timer->Data().empty(); }

// What a bakery or a garden did last, to do it again.
struct LastPair : Object {
  LastPair(Ref<PlayerUnit> a, Ref<PlayerUnit> b) : first(std::move(a)), second(std::move(b)) {}
  const Ref<PlayerUnit> first, second;
};

// ---- Who lives and works there

Slot Pet(const Ref<PlayerUnit>& pet) {
  const Slot slot = Make<BuildingSlotData>();
  slot->Title = pet->UnitRef()->Name();
  slot->Pets = {{pet->UnitRef(), pet->Level()}};
  slot->Badge = pet->IsBreeding() ? "" : std::to_string(pet->Level());
  slot->Button = Lang(pet->IsBreeding() ? "breeding-lb" : "feed-lb");
  slot->Press = [pet] { Screens().ShowFeedPopup(pet); };
  return slot;
}

Slot Room(const Thing& thing) {
  const bool isSpecial =
      thing->BuildingRef()->ElementRef() && thing->BuildingRef()->ElementRef()->IsSpecial();
  const int element = thing->IsHabitat() ? thing->BuildingRef()->ElementId : -1;
  return Offer(Lang("plus-lb") + " " + Lang("unit-text-lb"), LarchTheme::ICON_ACTION_ADD_PET_48x48(), [=] {
    isSpecial ? Screens().ShowSpecialPetsMarketPopup(thing) : Screens().ShowUnitMarketPopup(element);
  });
}

Slot Egg(const Ref<AnvilTimer>& timer) {
  const Slot slot = Make<BuildingSlotData>();
  const Ref<Unit> unit = Unit::Get(ReadSlot<HatchSlot>(*timer)->UnitId);
  const bool isDone = timer->IsComplete();
  if (unit) {
    slot->Title = unit->Name();
    slot->Pets = {{unit}};
  }
  slot->Button = Lang(isDone ? "hatch-lb" : "speed-up-lb");
  if (!isDone) {
    slot->Progress = [timer] { return timer->SecondsRunning() / double(timer->Delay()); };
    slot->TimeLeft = [timer] {
      return Strings::SecondsToLit(std::max(0, ToInt32(timer->SecondsToComplete())));
    };
  }
  slot->Press = [timer] {  // it may have hatched since
    timer->IsComplete() ? Screens().ShowCompleteHatchPopup(timer)
                        : Screens().ShowSlotSpeedUpPopup(timer, CResource::HATCH_SLOT);
  };
  return slot;
}

// Work in a thing's only slot: it can be finished at once for gems, then it waits to be taken.
Slot Work(const Thing& thing, int slotType, const std::string& doneCaption, Literal doneIcon,
          std::function<void()> take) {
  const Ref<AnvilTimer> timer = thing->DefaultSlot();
  const bool isDone = timer->IsComplete();
  const Slot slot =
      Offer(isDone ? doneCaption : "", isDone ? doneIcon : Icons::ICON_ACTION_SPEED_UP_48x48, nullptr);
  if (!isDone) {
    slot->Button = Lang("speed-up-lb");
    ShowProgressOf(slot, thing);
  }
  slot->Press = [=] {
    timer->IsComplete() ? take() : Screens().ShowSlotSpeedUpPopup(timer, slotType, thing);
  };
  return slot;
}

Slot Collecting(const Thing& thing) {
  const Slot slot = Offer(Lang("collecting-lb") + "...",
                          thing->CanGrowFood() ? Icons::ICON_FOOD_48x48 : Icons::ICON_COIN_48x48,
                          [thing] { thing->Invalidate(); });
  ShowProgressOf(slot, thing);
  return slot;
}

// ---- By kind of thing

Slots Nursery(const Thing& thing) {
  Slots slots;
  for (const Ref<AnvilTimer>& timer : thing->Slots())
    slots.push_back(IsBusy(timer) ? Egg(timer) : Room(thing));
  return slots;
}

Slots Obstacle(const Thing& thing) {
  if (thing->IsCollecting()) return {Collecting(thing)};
  if (thing->DefaultSlot())
    return {Work(thing, CResource::REMOVABLE_OBJECT_SLOT, Lang("complete-lb"), Icons::ICON_XP_48x48,
                 [thing] { ObjectActions::CompleteWork(thing); })};
  const Slot clear = Offer(Lang("clear-lb"), Icons::ICON_ACTION_CLEAR_48x48,
                           [thing] { ObjectActions::BeginClearObject(thing); });
  const int cost =
      thing->BuildingRef()->ResourceUses().AmountOf(ResourceUseType::CLEAR_COST, CResource::COINS);
  clear->Info = [thing] { return ItemInfo::OfClearing(*thing->BuildingRef()); };
  clear->Price = Strings::ToCoolFormat(std::abs(cost), 1, 10000);
  return {clear};
}

Slots BreedingGarden(const Thing& thing) {
  if (IsBusy(thing->DefaultSlot())) {
    const Ref<AnvilTimer> timer = thing->DefaultSlot();
    const Slot pair = Work(thing, CResource::BREED_SLOT, "", Icons::ICON_ACTION_BREED_48x48, [=] {
      if (const auto parents = PlayerSlots::BreedingPair(*timer); parents.size() == 2)
        thing->LastActionData = Make<LastPair>(parents[0], parents[1]);
      Breed::CompleteBreed(timer);
    });
    pair->Icon = Icons::ICON_ACTION_BREED_48x48;
    if (timer->IsComplete()) pair->Button = Lang("hatch-lb");
    for (const Ref<PlayerUnit>& parent : PlayerSlots::BreedingPair(*timer))
      pair->Pets.push_back({parent->UnitRef(), parent->Level()});
    return {pair};
  }
  Slots slots = {
      Offer(Lang("breed-lb"), Icons::ICON_ACTION_BREED_48x48, [thing] { Screens().ShowBreedPopup(thing); })};
  if (const Ref<LastPair> last = As<LastPair>(thing->LastActionData))
    slots.push_back(Offer(Lang("breed-lb") + " " + Lang("again-lb"), Icons::ICON_ACTION_BREED_AGAIN_48x48,
                          [=] { Screens().ShowBreedPopup(thing, last->first, last->second); }));
  return slots;
}

Slots Bakery(const Thing& thing) {
  if (thing->IsCollecting()) return {Collecting(thing)};
  if (IsBusy(thing->DefaultSlot())) {
    const Ref<Food> food = Food::Get(ReadSlot<GrowFoodSlot>(*thing->DefaultSlot())->FoodId);
    const Slot baking = Work(thing, CResource::GROW_FOOD_SLOT, Lang("complete-lb"), "", [=] {
      thing->LastActionData = food;
      ObjectActions::CompleteWork(thing);
    });
    baking->Atlas = "food";
    baking->Icon = food ? food->GetIconUrl() : "";
    return {baking};
  }
  Slots slots = {
      Offer(Lang("bake-food-lb"), Icons::ICON_FOOD_48x48, [thing] { Screens().ShowBakeFoodPopup(thing); })};
  if (const Ref<Food> last = As<Food>(thing->LastActionData)) {
    const Slot again =
        Offer(Lang("bake-lb") + " " + Lang("again-lb"), "", [=] { Grow::BeginGrow(thing, last); });
    again->Atlas = "food";
    again->Icon = last->GetIconUrl();
    slots.push_back(again);
  }
  return slots;
}

Slots Habitat(const Thing& thing) {
  Slots slots;
  for (const Ref<PlayerUnit>& pet : thing->HostedUnits()) slots.push_back(Pet(pet));
  while (int(slots.size()) < thing->BuildingRef()->MaxHostedUnits()) slots.push_back(Room(thing));
  if (thing->IsCollecting()) {
    slots.push_back(Collecting(thing));
  } else {
    slots.push_back(
        Offer(Lang("collect-lb"), Icons::ICON_COIN_48x48, [thing] { ObjectActions::CompleteWork(thing); }));
    slots.back()->Amount = [thing] { return Strings::Format("{0:,#}", thing->CoinsStored()); };
  }
  if (thing->HostsUnitWithGemRevenue())
    slots.push_back(
        Offer(Lang("collect-lb"), Icons::ICON_GEM_48x48, [thing] { ObjectActions::CompleteWork(thing); }));
  return slots;
}

// ---- Things that do one thing

struct Kind {
  bool (*is)(const UniverseObject& thing);
  Literal caption, icon;
  void (*press)(const Thing& thing);
};
constexpr Kind kKinds[] = {
    {[](const auto& t) { return t.IsPetMarket(); }, "begin-lb", Icons::ICON_ACTION_PET_MARKET_48x48,
     [](const Thing&) { Screens().ShowPetMarketPopup(); }},
    {[](const auto& t) { return t.IsPhotoHut(); }, "take-picture-text-lb",
     Icons::ICON_ACTION_TAKE_PICTURE_48x48, [](const Thing&) { Screens().ShowSharePhotoPopup(); }},
    {[](const auto& t) { return t.IsGemCrystal(); }, "collect-lb", Icons::ICON_GEM_48x48,
     [](const Thing& t) { ObjectActions::CompleteWork(t); }},
    {[](const auto& t) { return t.IsRaceTrack(); }, "race-lb", Icons::ICON_ACTION_RACE_48x48,
     [](const Thing&) { Screens().ShowRaceMap(); }},
    {[](const auto& t) { return t.IsSkillsLibrary(); }, "header-name-skills", Icons::ICON_ACTION_SKILLS_48x48,
     [](const Thing&) { Screens().ShowSkillsPopup(); }},
    {[](const auto& t) { return t.IsFoodFactory(); }, "collect-lb", Icons::ICON_FOOD_48x48,
     [](const Thing& t) { ObjectActions::CompleteWork(t); }},
    {[](const auto& t) { return t.IsPetChronicles(); }, "header-name-collection",
     Icons::ICON_ACTION_PET_COLLECTIONS_48x48, [](const Thing&) { Screens().ShowCollectionsScreen(); }},
    {[](const auto& t) { return t.IsPetChronicles(); }, "header-name-lab",
     Icons::ICON_ACTION_PET_CHRONICLES_48x48, [](const Thing&) { Screens().ShowLabScreen(); }},
    {[](const auto& t) { return t.IsFavoritePetGarden(); }, "unit-text-lb",
     Icons::ICON_ACTION_FAVORITE_PET_48x48, [](const Thing&) { Screens().ShowFavoritePetScreen(); }},
    {[](const auto& t) { return t.IsLegendaryPetsArtifact(); }, "artifacts-lb",
     Icons::ICON_ACTION_LEGENDARY_48x48, [](const Thing&) { Screens().ShowLegendaryScreen(); }},
};

Slots OfKind(const Thing& thing) {
  if (thing->IsNursery()) return Nursery(thing);
  if (thing->IsRemovableObject()) return Obstacle(thing);
  if (thing->CanBreed()) return BreedingGarden(thing);
  if (thing->CanGrowFood()) return Bakery(thing);
  if (thing->IsHabitat()) return Habitat(thing);
  Slots slots;
  for (const Kind& kind : kKinds) {
    if (!kind.is(*thing)) continue;
    slots.push_back(Offer(Lang(std::string(kind.caption)), kind.icon, [thing, &kind] { kind.press(thing); }));
    if (thing->IsWorking()) ShowProgressOf(slots.back(), thing);
  }
  return slots;
}

// ---- While it is built

Slots UnderConstruction(const Thing& thing, const std::string& state) {
  if (state == UniverseObject::STATE_WAITING_TO_FINALIZE)
    return {Offer(Lang("complete-lb"), Icons::ICON_XP_48x48,
                  [thing] { ObjectActions::FinalizeConstruction(thing); })};
  if (state == UniverseObject::STATE_WAITING_FOR_FRIENDS)
    return {Offer(Lang("header-name-ask-help"), Icons::ICON_ACTION_GET_HELP_48x48,
                  [thing] { Screens().ShowAskHelpForBuildingPopup(thing); })};
  const Slot faster = Offer(Lang("speed-up-lb"), Icons::ICON_ACTION_SPEED_UP_48x48,
                            [thing] { Screens().ShowBuildingSpeedUpPopup(thing); });
  ShowProgressOf(faster, thing);
  return {faster};
}

void AddPlacing(Slots& slots, const Thing& thing) {
  slots.push_back(
      Offer(Lang("move-lb"), "icon-action-01", [thing] { Cosmos::Instance()->BeginMove(thing); }));
  slots.push_back(Offer(Lang("rotate-lb"), "icon-action-18", [thing] { ObjectActions::Flip(thing); }));
  slots.push_back(Offer(Lang("info-lb"), LarchTheme::ICON_ACTION_INFO_48x48, [thing] {
    const ItemInfo info = ItemInfo::Of(*thing->BuildingRef());
    Screens().ShowMobileInfoScreen(info.Title, info);
  }));
  if (CanRemove(*thing))
    slots.push_back(Offer(Lang("remove-lb"), "icon-action-14", [thing] { AskToRemove(thing); }));
}

}  // namespace

Slots BuildingSlotData::Of(const Thing& thing) {
  const std::string state = thing->State();
  if (state.empty()) return {};
  Slots slots;
  if (thing->ConstructionState->State == UniverseObjectState::STATE_COMPLETE) {
    slots = OfKind(thing);
    if (thing->CanUpgrade())
      slots.push_back(Offer(Lang("upgrade-lb"), Icons::ICON_ACTION_UPGRADE_48x48,
                            [thing] { Screens().ShowUpgradePopup(thing); }));
  } else {
    slots = UnderConstruction(thing, state);
  }
  if (core::SystemCore::IsMobile() && !thing->IsRemovableObject()) AddPlacing(slots, thing);
  return slots;
}

}  // namespace larch
