#include "mv/MVLevelUpScreen.h"

namespace mv {

using namespace larch;

void MVLevelUpScreen::Initialize() {
  LevelUpScreen::Initialize();
  using Font = LarchTheme_Font;
  fLevelIndicatorTxt->SetTF(LarchTheme::Fonts().Get(Font::FONT_MYRIAD_PRO_BOLD, Font::SIZE_XXLARGE,
                                                    Font::COLOR_WHITE, Font::ALIGN_CENTER,
                                                    Font::COLOR_BLACK));
  Place(*fGfxBg, {LEFT / 2, 0, SCREEN_WIDTH + LEFT, SCREEN_HEIGHT});
  Place(*fHeaderBg, {LEFT, 0, SCREEN_WIDTH});
  Place(*fLevelTxt, {NAN, 58});
  Place(*fEarnsTxt, {NAN, 82});
  Place(*fEarnsIcon, {NAN, 80});
  Place(*fLevelIndicatorTxt, {NAN, 130});
  Place(*fUnlockedItems, {NAN, 200});
}

}  // namespace mv
