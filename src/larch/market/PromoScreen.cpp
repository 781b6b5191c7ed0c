#include "larch/market/PromoScreen.h"

namespace larch {

void PromoScreen::Initialize() {
  SetSize(Scaled(576), Scaled(452));
  Add(Make<DynamicSprite>(fPictureUrl), {8, 0, 560, 444});
  Add(Text(LarchTheme::Fonts().LabelMediumWhiteStrokeCenterTF, fNote), {28, 8, 520, 54});
  const Ref<Button> take =
      Add(Make<Button>(fCaption, LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {188, 397, 200});
  take->SetHelperId("promo-button");
  Keep(take->OnRelease.add([this] {
    if (fTake) fTake();
    Close();
  }));
}

}  // namespace larch
