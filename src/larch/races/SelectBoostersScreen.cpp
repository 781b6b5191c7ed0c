#include "larch/races/SelectBoostersScreen.h"

#include "larch/parts/ItemCallout.h"
#include "larch/parts/Window.h"
#include "larch/player/IScreens.h"
#include "larch/racerules/RaceStorage.h"
#include "larch/races/BuyBoostersPopup.h"
#include "ui/popup/PopUpManager.h"

namespace larch {

constexpr double kTileWidth = 118, kTileHeight = 115;

class SelectBoostersTileRenderer : public TileOf<SelectBoostersScreen::Choice> {
 protected:
  void Initialize() override {
    SetSize(Scaled(kTileWidth), Scaled(kTileHeight));
    SetSkin(Look::DEFAULT, LarchTheme::Sliced("tile-fill-scale9-bg-64x64-up"));
    SetSkin(Look::HOVER, LarchTheme::Sliced("tile-fill-scale9-bg-64x64-hover"));
    fIcon = Add(Make<DynamicSprite>(), {27, 18, 64, 64});
    fCount =
        Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_32x32_PINK), {kTileWidth - 50, kTileHeight - 36, 46});
    fPlus = Add(Make<Button>("", DynamicSprite::Get("ui", LarchTheme::ICON_PLUS_18x18),
                             LarchTheme::BUTTON_ADD_BOOSTER),
                {kTileWidth - 34, kTileHeight - 34, 28, 28});
    for (const Ref<Button>& mark : {fCount, fPlus}) mark->setTouchable(false);
    fTick = Add(DynamicSprite::Get("ui", LarchTheme::ICON_TICK_GREEN_SMALL), {6, 6});
    SetCalloutFactory(ItemCallout::For([this] { return Describe(*Shown()->Booster); }));
    Keep(RaceStorage::Instance()->OnChanged.add([this] { Invalidate(); }));
  }

  void Render(SelectBoostersScreen::Choice& choice) override {
    const Booster& booster = *choice.Booster;
    const std::string icon = booster.GraphicId(Booster::SIZE_SMALL);
    const int owned = booster.Owned();
    SetHelperId("booster-tile-" + std::to_string(booster.Id));
    fIcon->Set(Booster::IconUrl(icon), Booster::IconId(icon));
    fCount->SetCaption(std::to_string(owned));
    choice.IsSelected &= owned > 0;
    Show(owned > 0, {fCount});
    Show(owned <= 0, {fPlus});
    Show(choice.IsSelected, {fTick});
  }

 private:
  static ItemInfo Describe(const Booster& booster) {
    const Literal next =
        booster.Owned() > 0 ? "booster-callout-active-booster-text" : "booster-callout-buy-booster-text";
    return {.Title = booster.Title(),
            .Picture = Booster::IconUrl(booster.GraphicId(Booster::SIZE_LARGE)),
            .Description = booster.Description() + "\n\n" + Lang(next) + "."};
  }

  Ref<DynamicSprite> fIcon;
  Ref<Button> fCount, fPlus;
  Ref<DisplayObject> fTick;
};

void SelectBoostersScreen::Initialize() {
  const double width = 400, gap = 2, list = 3 * kTileWidth + 2 * gap, rows = 2 * kTileHeight + gap;
  SetSize(Scaled(width), Scaled(350));
  Add(Text(LarchTheme::Fonts().OnPanel(LarchTheme_Font::SIZE_MEDIUM, LarchTheme_Font::ALIGN_CENTER),
           Lang("booster-select-info") + "!"),
      {0, 6, width});
  Add(Make<NineSliceImage>(LarchTheme::TEXT_INPUT_UP_TEXTURES),
      {(width - list) / 2 - 10, 34, list + 20, rows + 20});
  fList = Add(TileList<SelectBoostersTileRenderer>(gap, "none", ui::Axis::HORIZONTAL),
              {(width - list) / 2, 44, list, rows});
  for (const Ref<Booster>& booster : Booster::All()) fChoices.push_back(Make<Choice>(booster));
  Fill(*fList, fChoices);
  fList->AutoResetSelected = true;
  Keep(fList->OnChange.add([this] {
    if (const Ref<Choice> choice = As<Choice>(fList->SelectedItem())) Choose(*choice);
  }));
  const Ref<Button> done =
      Add(Make<Button>(Lang("done-lb"), LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {width / 2 - 85, 296, 170});
  done->SetHelperId("select-boosters-done");
  Keep(done->OnRelease.add([this] { Begin(); }));
}

void SelectBoostersScreen::Choose(Choice& choice) {
  if (choice.Booster->Owned() <= 0) return BuyBoostersPopup::Show(choice.Booster);
  choice.IsSelected = !choice.IsSelected;
  if (choice.IsSelected) fChoices.at(size_t(choice.Booster->OppositeId() - 1))->IsSelected = false;
  Fill(*fList, fChoices);
}

void SelectBoostersScreen::Begin() {
  std::vector<int> boosters;
  for (const Ref<Choice>& choice : fChoices)
    if (choice->IsSelected) boosters.push_back(choice->Booster->Id);
  CloseParentPopup(*this);
  ui::PopUpManager::CloseAllPopups();  // on a slow line the player may have opened others before this one
  Screens().BeginRace(fLevel, fPet, boosters);
}

}  // namespace larch
