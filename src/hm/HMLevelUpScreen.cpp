#include "hm/HMLevelUpScreen.h"

#include "hm/HMTheme.h"

namespace hm {

using namespace larch;

constexpr double kMiddle = 27 + 290 / 2;

void HMLevelUpScreen::InitLevelGraphics() {
  Add(Make<NineSliceImage>(HMTheme::BUTTON_ROUNDED_SKIN_GREEN_UP_TEXTURES), {kMiddle - 50, 46, 100, 90})
      ->setTouchable(false);
  Add(DynamicSprite::Get("ui", HMTheme::ICON_XP_90x90), {kMiddle - 42, 48, 84, 84})->setTouchable(false);
}

void HMLevelUpScreen::Initialize() {
  LevelUpScreen::Initialize();
  using Font = LarchTheme_Font;
  const Font& fonts = HMTheme::Fonts();
  Place(*fGfxBg, {33, 40, 278, 394});  // within the frame
  Place(*fHeaderBg, {13, 0, 318});
  fHeaderTxt->SetTF(fonts.Get(Font::FONT_DEFAULT, Font::SIZE_LARGE, Font::COLOR_YELLOW, Font::ALIGN_CENTER));
  Place(*fLevelIndicatorTxt, {kMiddle - 40, 74, 80});
  Place(*fLevelTxt, {NAN, 164});
  Place(*fEarnsTxt, {NAN, 185});
  Place(*fEarnsIcon, {NAN, 181});
  Place(*fUnlockedItems, {NAN, 206});
  Add(Text(fonts.Get(Font::FONT_DEFAULT, Font::SIZE_LARGE, Font::COLOR_YELLOW, Font::ALIGN_CENTER,
                     Font::COLOR_BROWN),
           Lang("congratulations-lb")),
      {27, 138, 290});
}

}  // namespace hm
