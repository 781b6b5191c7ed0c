#include "larch/buildings/SpeedUpConfirmationsScreen.h"

#include "larch/data/Food.h"
#include "larch/data/GameSettings.h"
#include "larch/data/PlayerSlots.h"
#include "larch/pets/UnitView.h"

namespace larch {

void SpeedUpConfirmationsScreen::Initialize() {
  const bool hasPet = fType == CResource::HATCH_SLOT || fType == CResource::BREED_SLOT;
  const double width = hasPet ? 370 : 400, height = hasPet ? 400 : 330;
  SetSize(Scaled(width), Scaled(height));
  switch (fType) {
    case CResource::HATCH_SLOT: AddPet(ReadSlot<HatchSlot>(*fTimer)->UnitId); break;
    case CResource::BREED_SLOT: AddPet(ReadSlot<BreedSlot>(*fTimer)->ResultUnitId); break;
    case CResource::GROW_FOOD_SLOT:
      AddPicture(DynamicSprite::Get(
          "food", Food::Get(ReadSlot<GrowFoodSlot>(*fTimer)->FoodId)->GetIconUrl(Food::SIZE_128x128)));
      break;
    default: AddPicture(Make<DynamicSprite>(fObstacle->BuildingRef()->IconUrl()));
  }
  fTime = Add(Text(LarchTheme::Fonts().LabelMediumBlackFontHCenterTF), {width / 2 - 150, height - 96, 300});
  fFinish =
      Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {width / 2 - 125, height - 64, 250});
  fFinish->SetIcon(Look::DEFAULT, DynamicSprite::Get("ui", LarchTheme::ICON_GEM_24x24));
  fFinish->SetIconPosition("right");
  fFinish->SetHelperId("speed-up-finish-button");
  Keep(fFinish->OnRelease.add([this] {
    Result = true;
    Close();
  }));
  Keep(EachSecond([this] { ShowTime(); }));
}

void SpeedUpConfirmationsScreen::AddPet(int unitId) {
  Add(Make<UnitView>(Unit::Get(unitId), Unit::SIZE_256x256, Settings().UnitViewIdlePanel), {55, 20});
}

void SpeedUpConfirmationsScreen::AddPicture(const Ref<DynamicSprite>& picture) {
  Add(Make<PanelMultiSkin>(), {95, 20, 210, 178});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {101, 26, 198, 148});
  Add(picture, {136, 36, 128, 128});
}

void SpeedUpConfirmationsScreen::ShowTime() {
  const int seconds = std::max(0, ToInt32(fTimer->SecondsToComplete()));
  fTime->SetText(Lang("time-ramaining-lb") + ": " + Strings::SecondsToLit(seconds));
  fFinish->SetCaption(Lang("finish-it-now-for-lb") + " " +
                      std::to_string(-PlayerSlots::GetHasteCost(*fTimer).Amount));
}

}  // namespace larch
