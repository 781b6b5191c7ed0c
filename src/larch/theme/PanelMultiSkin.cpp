#include "larch/theme/PanelMultiSkin.h"

#include "larch/theme/LarchTheme.h"

namespace larch {

void PanelMultiSkin::Initialize() {
  setTouchable(false);
  const LarchTheme& theme = *LarchTheme::Instance();
  if (core::SystemCore::IsMobile()) return void(fBody = Add(theme.TileFrameRoundBackground()));
  fBody = Add(fIsCreme ? theme.TileFrameBottomCremeBackground() : theme.TileFrameBottomBackground());
  fLeft = Add(fIsCreme ? theme.TileFrameBottomLeftCremeBackground() : theme.TileFrameBottomLeftBackground());
  fMiddle =
      Add(fIsCreme ? theme.TileFrameBottomMiddleCremeBackground() : theme.TileFrameBottomMiddleBackground());
  fRight =
      Add(fIsCreme ? theme.TileFrameBottomRightCremeBackground() : theme.TileFrameBottomRightBackground());
}

void PanelMultiSkin::Draw() {
  const double strip = fLeft ? Scaled(17) : 0, corner = Scaled(24);
  fBody->setWidth(width());
  fBody->setHeight(height() - strip);
  if (!fLeft) return;
  for (const Ref<DisplayObject>& part : {fLeft, fMiddle, fRight}) part->setY(height() - strip);
  fMiddle->setX(corner);
  fMiddle->setWidth(width() - 2 * corner);
  fRight->setX(width() - corner);
}

}  // namespace larch
