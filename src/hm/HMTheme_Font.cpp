#include "hm/HMTheme_Font.h"

#include "core/SystemCore.h"

namespace hm {

using core::SystemCore;
using Font = larch::LarchTheme_Font;

struct Size {
  Literal name;
  int web, mobile;
};
constexpr Size kSizes[] = {{Font::SIZE_SMALL, 12, 14},  {Font::SIZE_BIGGER_SMALL, 14, 16},
                           {Font::SIZE_MEDIUM, 16, 18}, {Font::SIZE_BIG, 17, 19},
                           {Font::SIZE_LARGE, 24, 24},  {Font::SIZE_XLARGE, 32, 32},
                           {Font::SIZE_XXLARGE, 48, 48}};

int HMTheme_Font::GetFontSize(Literal font, Literal size) const {
  if (font != FONT_DEFAULT && font != FONT_MYRIAD_PRO && font != FONT_MYRIAD_PRO_BOLD)
    throw std::invalid_argument("Unknown case, font=" + font + " size=" + size);
  for (const Size& known : kSizes)
    if (known.name == size) return SystemCore::Scaled(SystemCore::IsMobile() ? known.mobile : known.web);
  throw std::invalid_argument("Unknown font size=" + size);
}

struct NamedFormat {
  Ref<larch::BitmapTextFormat> Font::*field;
  Literal font, size, align, colour, stroke = "";
};

void HMTheme_Font::InitializeFonts() {
  using F = Font;
  constexpr Literal D = FONT_DEFAULT, B = FONT_MYRIAD_PRO_BOLD, R = FONT_MYRIAD_PRO;
  constexpr Literal kSky = "sky";  // blue in a page, where texts are small, and black on devices
  static constexpr NamedFormat named[] = {
      {&F::SmallButtonTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_WHITE},
      {&F::SmallButtonDisabledTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_GREY},
      {&F::SmallButtonGreenTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_GREEN},
      {&F::SmallButtonBlueTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_BLUE},
      {&F::MediumButtonTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_WHITE},
      {&F::MediumButtonDisabledTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_GREY},
      {&F::MediumButtonGreenTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_GREEN},
      {&F::MediumButtonBlueTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_BLUE},
      {&F::LargeButtonTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_WHITE},
      {&F::LargeButtonDisabledTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_GREY},
      {&F::LargeButtonGreenTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_GREEN},
      {&F::LargeButtonBlueTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_BLUE},
      {&F::LabelSmallBlueStrokeLeftTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_WHITE, kSky},
      {&F::LabelMediumBlueStrokeLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_WHITE, kSky},
      {&F::LabelLargeBlueStrokeLeftTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_WHITE, kSky},
      {&F::LabelXLargeBlueStrokeLeftTF, D, SIZE_XLARGE, ALIGN_LEFT, COLOR_WHITE, kSky},
      {&F::LabelSmallBlueStrokeCenterTF, D, SIZE_SMALL, ALIGN_CENTER, COLOR_WHITE, kSky},
      {&F::LabelMediumBlueStrokeCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, COLOR_WHITE, kSky},
      {&F::LabelLargeBlueStrokeCenterTF, D, SIZE_LARGE, ALIGN_CENTER, COLOR_WHITE, kSky},
      {&F::LabelXLargeBlueStrokeCenterTF, D, SIZE_XLARGE, ALIGN_CENTER, COLOR_WHITE, kSky},
      {&F::LabelMediumBlueStrokeRightTF, D, SIZE_MEDIUM, ALIGN_RIGHT, COLOR_WHITE, kSky},
      {&F::LabelSmallBlueStrokeFontMBLeftTF, B, SIZE_SMALL, ALIGN_LEFT, COLOR_WHITE, kSky},
      {&F::LabelMediumBlueStrokeFontMBCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, COLOR_WHITE, kSky},
      {&F::LabelMediumBlueStrokeFontMBLeftTF, B, SIZE_MEDIUM, ALIGN_LEFT, COLOR_WHITE, kSky},
      {&F::LabelLargeBlueStrokeFontMBCenterTF, B, SIZE_LARGE, ALIGN_CENTER, COLOR_WHITE, kSky},
      {&F::LabelSmallWhiteStrokeLeftTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelMediumWhiteStrokeLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelLargeWhiteStrokeLeftTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelXLargeWhiteStrokeLeftTF, D, SIZE_XLARGE, ALIGN_LEFT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelSmallWhiteStrokeCenterTF, D, SIZE_SMALL, ALIGN_CENTER, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelMediumWhiteStrokeCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelLargeWhiteStrokeCenterTF, D, SIZE_LARGE, ALIGN_CENTER, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelXLargeWhiteStrokeCenterTF, D, SIZE_XLARGE, ALIGN_CENTER, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelLargeWhiteStrokeRightTF, D, SIZE_LARGE, ALIGN_RIGHT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelMediumWhiteStrokeRightTF, D, SIZE_MEDIUM, ALIGN_RIGHT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelSmallWhiteStrokeRightTF, D, SIZE_SMALL, ALIGN_RIGHT, COLOR_WHITE, COLOR_BLACK},
      {&F::LabelMediumBlackFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelSmallBlackFontHCenterTF, D, SIZE_SMALL, ALIGN_CENTER, COLOR_BLACK},
      {&F::LabelMediumBlackFontHCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, COLOR_BLACK},
      {&F::LabelLargeBlackFontHCenterTF, D, SIZE_LARGE, ALIGN_CENTER, COLOR_BLACK},
      {&F::LabelSmallBlackFontMBLeftTF, B, SIZE_SMALL, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelMediumBlackFontMBLeftTF, B, SIZE_MEDIUM, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelLargeBlackFontMBLeftTF, B, SIZE_LARGE, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelMediumBlackFontMBCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, COLOR_BLACK},
      {&F::LabelLargeBlackFontMBCenterTF, B, SIZE_LARGE, ALIGN_CENTER, COLOR_BLACK},
      {&F::LabelSmallBlackFontMLeftTF, R, SIZE_SMALL, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelMediumBlackFontMLeftTF, R, SIZE_MEDIUM, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelMediumBlackFontMCenterTF, R, SIZE_MEDIUM, ALIGN_CENTER, COLOR_BLACK},
      {&F::LabelSmallBlueFontMBLeftTF, B, SIZE_SMALL, ALIGN_LEFT, COLOR_DARK_BLUE},
      {&F::LabelSmallBlueFontHLeftTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_DARK_BLUE},
      {&F::LabelMediumBlueFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_DARK_BLUE},
      {&F::LabelMediumBlueFontHCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, COLOR_DARK_BLUE},
      {&F::LabelLargeBlueFontMBCenterTF, B, SIZE_LARGE, ALIGN_CENTER, COLOR_DARK_BLUE},
      {&F::LabelLargeBlueFontHCenterTF, D, SIZE_LARGE, ALIGN_CENTER, COLOR_DARK_BLUE},
      {&F::LabelSmallRedFontHLeftTF, D, SIZE_SMALL, ALIGN_LEFT, COLOR_DARK_RED},
      {&F::LabelSmallRedFontHCenterTF, D, SIZE_SMALL, ALIGN_CENTER, COLOR_DARK_RED},
      {&F::LabelSmallRedFontHRightTF, D, SIZE_SMALL, ALIGN_RIGHT, COLOR_DARK_RED},
      {&F::LabelMediumRedFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_DARK_RED},
      {&F::LabelMediumRedFontHCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, COLOR_DARK_RED},
      {&F::LabelMediumRedFontHRightTF, D, SIZE_MEDIUM, ALIGN_RIGHT, COLOR_DARK_RED},
      {&F::LabelMediumRedStrokeFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_WHITE, COLOR_DARK_RED},
      {&F::LabelMediumRedStrokeFontHCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, COLOR_WHITE, COLOR_DARK_RED},
      {&F::LabelSmallBrownStrokeFontHCenterTF, D, SIZE_SMALL, ALIGN_CENTER, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelMediumBrownStrokeFontHCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelMediumBrownStrokeFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelLargeBrownStrokeFontHCenterTF, D, SIZE_LARGE, ALIGN_CENTER, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelLargeBrownStrokeFontHLeftTF, D, SIZE_LARGE, ALIGN_LEFT, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelXLargeBrownStrokeFontHCenterTF, D, SIZE_XLARGE, ALIGN_CENTER, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelXLargeBrownStrokeFontHLeftTF, D, SIZE_XLARGE, ALIGN_LEFT, COLOR_WHITE, COLOR_BROWN},
      {&F::LabelLockedRaceCallout, D, SIZE_LARGE, ALIGN_CENTER, COLOR_BROWN},
      {&F::LabelIsoMessage, D, SIZE_MEDIUM, ALIGN_CENTER, COLOR_WHITE},
      {&F::LabelExpiresInWeeklyOffer, R, SIZE_MEDIUM, ALIGN_LEFT, COLOR_BLACK},
      {&F::LabelMobileOptionsGrey, D, SIZE_LARGE, ALIGN_LEFT, COLOR_DARK_GREY},
      {&F::LabelMobileOptionsGreySmaller, D, SIZE_MEDIUM, ALIGN_LEFT, COLOR_DARK_GREY},
  };
  const Literal sky = SystemCore::IsMobile() ? COLOR_BLACK : COLOR_LIGHT_BLUE;
  for (const NamedFormat& f : named)
    this->*f.field = Get(f.font, f.size, f.colour, f.align, f.stroke == kSky ? sky : f.stroke);
}

}  // namespace hm
