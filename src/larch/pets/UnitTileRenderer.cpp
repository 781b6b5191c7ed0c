#include "larch/pets/UnitTileRenderer.h"

#include "larch/parts/InfoPopup.h"
#include "larch/parts/ItemCallout.h"
#include "larch/player/IScreens.h"
#include "larch/records/GameSettings.h"
#include "larch/theme/Bubble.h"
#include "larch/world/PetAnimations.h"

namespace larch {

void UnitTileRenderer::Construct() {
  GenericItemRenderer::Construct();
  SetIsQuickHitAreaEnabled(false);
  Keep(OnRelease.add([this] { Press(); }));
}

void UnitTileRenderer::Initialize() {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  SetSize(Scaled(WIDTH), Scaled(HEIGHT));
  SetSkin(Look::DEFAULT, LarchTheme::Sliced("tile-fill-scale9-up-bg"));
  fPet = Add(Make<assets::DynamicClip>(), {11, 12, 96, 96});
  PetBlink(fPet);
  fBuilding = Add(Make<DynamicSprite>(), {11, 12, 96, 96});
  fClock = Add(DynamicSprite::Get("ui", LarchTheme::ICON_SPEED_UP_64x64), {27, 34});
  fName = Add(Text(fonts.LabelSmallRedFontHLeftTF), {6, 6, 82, 18});
  fLevelCircle = Add(DynamicSprite::Get("ui", LarchTheme::LEVEL_CIRCLE_SKIN), {WIDTH - 30, 4});
  fLevel = Add(Text(fonts.LabelMediumRedFontHCenterTF), {WIDTH - 30, 8, 26});
  fBreeding = Add(DynamicSprite::Get("ui", "icon-action-11"), {WIDTH - 36, 4, 32, 32});
  fProgress = Make<ui::ProgressBar>();
  fProgress->NamesList().Add(std::string(LarchTheme::PBAR_ROUNDED_GREEN));
  Add(fProgress, {3, 4, WIDTH - 6, 14});
  fProgress->SetMaximum(1);
  const auto add = [&](const std::string& caption, Literal style) {
    return Add(Make<Button>(caption, style), {19, HEIGHT - 30, 80});
  };
  fFeed = add(Lang("feed-lb"), LarchTheme::BUTTON_ROUNDED_22x22_BLUE);
  fSpeedUp = add(Lang("speed-up-lb"), LarchTheme::BUTTON_ROUNDED_22x22_GREEN);
}

Ref<UniverseObject> UnitTileRenderer::Site() const {
  const Ref<UniverseObject> thing = As<UniverseObject>(fData);
  const bool isBuilt = thing && thing->ConstructionState->State == UniverseObjectState::STATE_BUILDING;
  return isBuilt && thing->Progress() >= 0 ? thing : nullptr;
}

void UnitTileRenderer::RenderItem() {
  const Ref<PlayerUnit> pet = Pet();
  const bool isBreeding = pet && pet->IsBreeding();
  SetHelperId(pet ? "footer-tiles-unit" + std::to_string(Index()) : "");
  Show(pet != nullptr, {fPet, fName});
  Show(pet && !isBreeding, {fLevelCircle, fLevel, fFeed});
  Show(isBreeding, {fBreeding});
  fLevelUp = {};
  fBuildingGoesOn = {};
  if (pet) ShowPet(pet);
  if (Site()) fBuildingGoesOn = EachSecond([this] { ShowSite(); });
  ShowSite();
}

void UnitTileRenderer::ShowPet(const Ref<PlayerUnit>& pet) {
  fLevelUp = pet->OnLevelUp.add([this] { Invalidate("data"); });
  fName->SetText(pet->UnitRef()->Name());
  fLevel->SetText(std::to_string(pet->Level()));
  fPet->Set(pet->GetGfxUrl(Settings().UnitViewIdlePanel, Unit::SIZE_128x128), "");
  fPet->setAlpha(pet->IsBreeding() ? 0.8 : 1);
  SetCalloutFactory(ItemCallout::For([pet] { return ItemInfo::Of(*pet); }));
}

void UnitTileRenderer::ShowSite() {
  const Ref<UniverseObject> site = Site();
  Show(site != nullptr, {fBuilding, fClock, fProgress, fSpeedUp});
  if (!site) {
    if (!Pet()) SetCalloutFactory(nullptr);
    return;
  }
  fBuilding->Set(site->BuildingRef()->IconUrl());
  fBuilding->setAlpha(0.3);
  fProgress->SetValue(site->Progress());
  SetCalloutFactory([site](Button& tile) {
    return ShowBubble(
        Make<MinimalCallout>(site->BuildingRef()->Name() + "\n\n" + Lang("callout-construct-time-lb") + ": " +
                             Strings::SecondsToLit(site->SecondsLeftToConstruct())),
        RefTo(&tile));
  });
}

void UnitTileRenderer::Press() {
  if (const Ref<PlayerUnit> pet = Pet(); pet && !pet->IsBreeding()) Screens().ShowFeedPopup(pet);
  if (const Ref<UniverseObject> site = Site()) Screens().ShowBuildingSpeedUpPopup(site);
}

}  // namespace larch
