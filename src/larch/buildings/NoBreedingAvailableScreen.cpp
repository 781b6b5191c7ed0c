#include "larch/buildings/NoBreedingAvailableScreen.h"

#include "larch/records/Building.h"

namespace larch {

void NoBreedingAvailableScreen::Initialize() {
  SetSize(Scaled(400), Scaled(210));
  Add(DynamicSprite::Get("ui", LarchTheme::TILE_BUILDING_SKIN_BG), {10, 6});
  Add(Make<DynamicSprite>(Building::Get(Building::BREEDING_GARDEN)->IconUrl()), {12, 10, 128, 128});
  Add(Text(LarchTheme::Fonts().LabelMediumBlackFontHLeftTF,
           Lang("confirmation-popup-breeding-available-desc") + "."),
      {150, 30, 240, 100});
  const Ref<Button> ok =
      Add(Make<Button>(Lang("ok-lb"), LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {135, 152, 130});
  Keep(ok->OnRelease.add([this] { Close(); }));
}

}  // namespace larch
