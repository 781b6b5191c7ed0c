#include "larch/friends/FriendTiles.h"

#include "larch/player/PlayerResources.h"

namespace larch {

void SendGiftsTileRenderer::Initialize() {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  SetSize(Scaled(140), Scaled(143));
  Add(Make<PanelMultiSkin>(), {0, 0, 140, 143});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {8, 8, 124, 116});
  Add(DynamicSprite::Get("ui", LarchTheme::ICON_COIN_40x40), {50, 14});
  Add(Text(fonts.LabelSmallBlueStrokeCenterTF, "500 coins"), {14, 62, 112});
  fSend = Add(Make<Button>("send", LarchTheme::BUTTON_GREEN), {22, 90, 96, 26});
  fSend->SetLabelFormat(Look::DEFAULT, fonts.MediumButtonGreenTF);
  fUnlock = Add(Text(fonts.LabelSmallBlueStrokeCenterTF), {14, 94, 112});
}
void SendGiftsTileRenderer::Render(Gift& gift) {
  const bool isLocked = gift.RequiredLevel > PlayerResources::Instance()->Level();
  fUnlock->SetText("Unlock at Lvl " + std::to_string(gift.RequiredLevel));
  Show(isLocked, {fUnlock});
  Show(!isLocked, {fSend});
}

void SelectedInviteFriendsTileRenderer::Initialize() {
  SetSize(Scaled(390), Scaled(18));
  fName = Add(Text(LarchTheme::Fonts().SmallButtonTF), {0, 0, 390, 18});
}

}  // namespace larch
