#include <gtest/gtest.h>

#include "base/text/LocalizationManager.h"
#include "core/SystemCore.h"
#include "hm/HMTheme_Font.h"

using namespace util;
using hm::HMTheme_Font;

TEST(Font, SizesFollowTheScreen) {
  Context context;
  Context::Use use(context);
  EXPECT_EQ(16, Make<HMTheme_Font>()->MediumButtonTF->Size);
  core::SystemCore::Set({.IsMobile = true, .AssetsScaleRatio = 1.25});
  EXPECT_EQ(22, Make<HMTheme_Font>()->MediumButtonTF->Size);  // 18 × 1.25, cut
}

TEST(Font, OtherLanguagesAreWrittenInAFaceThatHasTheirLetters) {
  Context context;
  Context::Use use(context);
  using F = HMTheme_Font;
  const auto isBold = [] {
    const Ref<F> fonts = Make<F>();
    return fonts->Get(F::FONT_DEFAULT, F::SIZE_BIG, F::COLOR_RED) ==
           fonts->Get(F::FONT_MYRIAD_PRO_BOLD, F::SIZE_BIG, F::COLOR_RED);
  };
  EXPECT_FALSE(isBold());
  base::LocalizationManager::SetLanguage("ru_RU");
  EXPECT_TRUE(isBold());
}
