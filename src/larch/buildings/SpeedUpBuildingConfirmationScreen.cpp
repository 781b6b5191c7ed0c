#include "larch/buildings/SpeedUpBuildingConfirmationScreen.h"

#include "larch/world/ObjectActions.h"

namespace larch {

void SpeedUpBuildingConfirmationScreen::Initialize() {
  SetSize(Scaled(450), Scaled(250));
  Add(DynamicSprite::Get("ui", LarchTheme::TILE_BUILDING_SKIN_BG), {159, 10});
  Add(Make<DynamicSprite>(fBuilding->BuildingRef()->IconUrl()), {161, 14, 128, 128});
  fTime = Add(Text(LarchTheme::Fonts().LabelMediumBlackFontHCenterTF), {75, 158, 300});
  fFinish = Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {100, 190, 250});
  fFinish->SetIcon(Look::DEFAULT, DynamicSprite::Get("ui", LarchTheme::ICON_GEM_24x24));
  fFinish->SetIconPosition("right");
  fFinish->SetHelperId("speed-up-finish-button");
  Keep(fFinish->OnRelease.add([this] {
    Result = true;
    Close();
  }));
  Keep(EachSecond([this] { ShowTime(); }));
}

void SpeedUpBuildingConfirmationScreen::ShowTime() {
  if (fBuilding->State() != UniverseObject::STATE_CONSTRUCTING) return Close();  // nothing is left to buy
  fTime->SetText(Lang("time-ramaining-lb") + ": " +
                 Strings::SecondsToLit(fBuilding->SecondsLeftToConstruct()));
  const int price = -ObjectActions::HasteConstructionCost(*fBuilding)->Amount;
  fFinish->SetCaption(Lang("finish-it-now-for-lb") + Strings::Format(" {0:,0}", price));
}

}  // namespace larch
