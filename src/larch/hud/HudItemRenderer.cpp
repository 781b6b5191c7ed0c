#include "larch/hud/HudItemRenderer.h"

#include "larch/theme/StyleNames.h"

namespace larch {

void HudItemRenderer::Construct() {
  TileOf::Construct();
  NamesList().Add(StyleNames::BUTTON_NO_INITIALIZER);
}

void HudItemRenderer::Initialize() {
  SetSize(Scaled(96), Scaled(96));
  SetHorizontalAlign("center");
  SetVerticalAlign("middle");
  SetIconPosition(ICON_POSITION_TOP);
  SetGap(Scaled(-4));
  Keep(ui::EachSecond([this] { ShowCaption(); }));
}

void HudItemRenderer::Render(HudItem& item) {
  fPicture = Make<assets::DynamicSprite>(item.IconUrl);
  fPicture->OnRender = WhileAlive(this, [this](assets::DynamicSprite&) { Invalidate(); });
  SetPictureScale(kRest);
  SetIcon(ui::Look::DEFAULT, fPicture);
  ShowCaption();
}

// Most are times that run down.
void HudItemRenderer::ShowCaption() {
  const Ref<HudItem> item = Shown();
  SetCaption(item && item->TextProvider ? item->TextProvider() : "");
}

void HudItemRenderer::DoOnRelease() {
  SetPictureScale(kRest);
  if (const Ref<HudItem> item = Shown(); item && item->Callback) item->Callback();
}

void HudItemRenderer::SetPictureScale(double scale) {
  if (fPicture) fPicture->SetScale(scale);
}

}  // namespace larch
