#include "larch/pets/FavoritePetScreen.h"

#include "larch/data/PlayerUnits.h"
#include "larch/data/PlayerWorld.h"
#include "larch/pets/UnitGenericTileRenderer.h"
#include "larch/rules/FavoriteUnitController.h"
#include "ui/button/TabBar.h"

namespace larch {

static Ref<FavoriteUnitController> Garden() {
  const Ref<UniverseObject> garden = PlayerWorld::Instance()->FavoriteGardenUO();
  return garden ? Make<FavoriteUnitController>(garden->HashId) : nullptr;
}

class UnitFavoriteTileRenderer : public UnitGenericTileRenderer {
 public:
  UnitFavoriteTileRenderer()
      : UnitGenericTileRenderer(Unit::SIZE_192x192, ELEMENTS | LEVEL | CALLOUT | TICK) {}

 protected:
  bool HasTick(const PlayerUnit& pet) const override {
    const Ref<FavoriteUnitController> garden = Garden();
    return garden && garden->PlayerUnitHashId() == pet.HashId;
  }
};

void FavoritePetScreen::Initialize() {
  SetSize(Scaled(660), Scaled(452));
  Add(Text(LarchTheme::Fonts().LabelMediumBlackFontHCenterTF,
           Lang("confirmation-popup-favorite-unit-desc") + "!"),
      {20, 8, 620});
  fPets = Add(TileList<UnitFavoriteTileRenderer>(3, "fixed"), {25, 90, 610, 354});
  Keep(fPets->OnChange.add([this] {
    if (const Ref<PlayerUnit> pet = As<PlayerUnit>(fPets->SelectedItem())) Choose(pet->HashId);
  }));
  AddTabs();
}

void FavoritePetScreen::AddTabs() {
  std::vector<Ref<Element>> elements = {nullptr};  // all pets
  for (const Ref<Element>& element : Element::AllOrdered())
    if (!element->AllUnits().empty()) elements.push_back(element);
  const Ref<ui::TabBar> tabs = Add(Make<ui::TabBar>(), {25, 42, 610, 40});
  tabs->SetCustomTabName(std::string(LarchTheme::TAB_PINK));
  tabs->SetTabInitializer([](Button& tab, const Var& item) {
    const Ref<Element> element = As<Element>(item);
    tab.SetHelperId(std::to_string(element ? element->Id : 0));
    tab.SetCaption(element ? "" : Lang("all-lb"));
    tab.SetIcon(Look::DEFAULT, element ? DynamicSprite::Get("ui", element->GetIconUrl()) : nullptr);
  });
  tabs->SetDataProvider(Make<base::ListCollection>(elements));
  const auto show = [this](const Ref<Element>& element) {
    std::vector<Ref<PlayerUnit>> pets =
        element ? PlayerUnits::Instance()->All() : PlayerUnits::Instance()->AllDistinctStrict();
    std::erase_if(pets, [&](const auto& pet) {
      return !pet->UnitRef() || (element && !pet->UnitRef()->HasElement(element->Id));
    });
    fPets->SetDataProvider(Make<base::ListCollection>(pets));
  };
  Keep(tabs->OnChange.add([show](ui::TabBar& tabs) { show(As<Element>(tabs.SelectedItem())); }));
  show(nullptr);
}

void FavoritePetScreen::Choose(int petId) {
  fPets->SetSelectedIndex(-1);
  if (const Ref<FavoriteUnitController> garden = Garden())
    garden->SetUnit(petId, WhileAlive(this, [this](int, int) { Close(); }));
}

}  // namespace larch
