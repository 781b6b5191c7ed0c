#include "hm/HMFeedScreen.h"

#include "hm/HMTheme.h"
#include "larch/data/GameSettings.h"

namespace hm {

using namespace larch;

void HMFeedScreen::InitializeBackground() {
  Add(Make<PanelMultiSkin>(), {14, 4, 276, 350});
  Add(Make<NineSliceImage>(HMTheme::TILE_FILL_UP_BG), {20, 10, 264, 310});
  for (const ui::At& panel :
       {ui::At{310, 6, 416, 32}, {310, 44, 416, 92}, {310, 144, 204, 74}, {522, 144, 204, 74}})
    Add(Make<NineSliceImage>(HMTheme::TEXT_INPUT_UP_TEXTURES), panel)->setTouchable(false);
}

void HMFeedScreen::Initialize() {
  FeedScreen::Initialize();
  const struct {
    ui::DisplayObject& part;
    ui::At at;
  } places[] = {{*fPetIcon, {24, 14}},
                {*fStages, {31, 258}},
                {*fPetNameTxt, {322, 11, 392}},
                {*fPetDescTxt, {322, 52, 392}},
                {*fRevenueLbl, {320, 152, 186}},
                {*fRevenueIcon, {320, 182}},
                {*fRevenueTxt, {350, 184, 156}},
                {*fHabitatLbl, {532, 152, 186}},
                {*fHabitatNameTxt, {532, 178, 186}},
                {*fPbar, {310, 238, 416, 28}},
                {*fLevelLbl, {310, 242, 416}},
                {*fFeedBtn, {234, 362}},
                {*fMoveBtn, {556, 366, 150, 38}},
                {*fSellBtn, {556, 414, 150, 38}}};
  for (const auto& [part, at] : places) Place(part, at);

  const Ref<DynamicSprite> word = Add(DynamicSprite::Get("ui", HMTheme::BUTTON_FEED_TEXT()), {234, 362});
  word->setTouchable(false);
  Place(*fFeedValueTxt, {342, 438, 56});
  addChild(fFeedValueTxt);  // above the button and its word
}

void HMFeedScreen::Draw() {
  FeedScreen::Draw();
  fUnitElementControl->setX(Scaled(276) - fUnitElementControl->width());
  fUnitElementControl->setY(Scaled(10));
  fPetIcon->Set(fPlayerUnit->GetGfxUrl(Settings().UnitViewIdlePanel, Unit::SIZE_256x256), "", {},
                DynamicSprite::Meanwhile::FORMER);
}

}  // namespace hm
