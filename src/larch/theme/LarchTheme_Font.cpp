#include "larch/theme/LarchTheme_Font.h"

#include "base/text/LocalizationManager.h"
#include "core/SystemCore.h"

namespace larch {

using Font = LarchTheme_Font;

struct NamedColour {
  Literal name;
  uint32_t rgb;
};
constexpr NamedColour kColours[] = {
    {Font::COLOR_WHITE, 0xFFFFFF},      {Font::COLOR_GREY, 0xE1E1E1},
    {Font::COLOR_GREEN, 0x02900C},      {Font::COLOR_BLUE, 0x05698A},
    {Font::COLOR_LIGHT_BLUE, 0x2A73BC}, {Font::COLOR_BLACK, 0x000000},
    {Font::COLOR_DARK_BLUE, 0x082B78},  {Font::COLOR_LIGHT_GREEN, 0x00FF00},
    {Font::COLOR_DARK_GREY, 0x454444},  {Font::COLOR_DARK_RED, 0x9A0343},
    {Font::COLOR_BROWN, 0x4F3F02},      {Font::COLOR_RED, 0xE0000D},
    {Font::COLOR_DARK_GREEN, 0x0D4701}, {Font::COLOR_YELLOW, 0xF8EA85},
    {Font::COLOR_PINK, 0xFF0080},       {Font::COLOR_UPGRADE_GREEN, 0x02900C}};

static std::optional<uint32_t> ColourOf(Literal name) {
  for (const NamedColour& colour : kColours)
    if (colour.name == name) return colour.rgb;
  return {};
}

// ---- Sizes

struct Size {
  Literal name;
  int web, mobile;
};
constexpr Size kSizes[] = {{Font::SIZE_SMALL, 12, 14},  {Font::SIZE_BIGGER_SMALL, 14, 16},
                           {Font::SIZE_MEDIUM, 16, 18}, {Font::SIZE_BIG, 17, 19},
                           {Font::SIZE_LARGE, 24, 24},  {Font::SIZE_XLARGE, 32, 32},
                           {Font::SIZE_XXLARGE, 48, 48}};

int LarchTheme_Font::GetFontSize(Literal font, Literal size) const {
  if (font != FONT_DEFAULT && font != FONT_MYRIAD_PRO && font != FONT_MYRIAD_PRO_BOLD)
    throw std::invalid_argument("Unknown case, font=" + font + " size=" + size);
  const int more = font == FONT_DEFAULT && size != SIZE_XXLARGE ? DisplayFaceIsLarger() : 0;
  for (const Size& known : kSizes)
    if (known.name == size)
      return core::SystemCore::Scaled((core::SystemCore::IsMobile() ? known.mobile : known.web) + more);
  throw std::invalid_argument("Unknown font size=" + size);
}

// ---- Formats

struct LarchTheme_Font::NamedFormat {
  Named Font::*field;
  Literal font, size, align;
  Ink nominal;
};

void LarchTheme_Font::Construct() {
  BitmapTextFormat::RegisterFontShadow(SHADOW_SMALL, {.distance = 1, .angle = 45, .blurX = 2, .blurY = 1});
  BitmapTextFormat::RegisterFontShadow(SHADOW_DEFAULT,
                                       {.distance = 1, .angle = 45, .blurX = 4, .blurY = 4, .strength = 2});
  BitmapTextFormat::RegisterFontShadow(SHADOW_NUMERIC_DEFAULT,
                                       {.distance = 1, .angle = 90, .blurX = 4, .blurY = 4, .strength = 3.5});

  using F = Font;
  constexpr Literal D = FONT_DEFAULT, B = FONT_MYRIAD_PRO_BOLD, R = FONT_MYRIAD_PRO;
  static constexpr NamedFormat named[] = {
      {&F::SmallButtonTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_WHITE}},
      {&F::SmallButtonDisabledTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_GREY}},
      {&F::SmallButtonGreenTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_GREEN}},
      {&F::SmallButtonBlueTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_BLUE}},
      {&F::MediumButtonTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_WHITE}},
      {&F::MediumButtonDisabledTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_GREY}},
      {&F::MediumButtonGreenTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_GREEN}},
      {&F::MediumButtonBlueTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_BLUE}},
      {&F::LargeButtonTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_WHITE}},
      {&F::LargeButtonDisabledTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_GREY}},
      {&F::LargeButtonGreenTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_GREEN}},
      {&F::LargeButtonBlueTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_BLUE}},
      {&F::LabelSmallBlueStrokeLeftTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_WHITE, SKY}},
      {&F::LabelMediumBlueStrokeLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_WHITE, SKY}},
      {&F::LabelLargeBlueStrokeLeftTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_WHITE, SKY}},
      {&F::LabelXLargeBlueStrokeLeftTF, D, SIZE_XLARGE, ALIGN_LEFT, {COLOR_WHITE, SKY}},
      {&F::LabelSmallBlueStrokeCenterTF, D, SIZE_SMALL, ALIGN_CENTER, {COLOR_WHITE, SKY}},
      {&F::LabelMediumBlueStrokeCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_WHITE, SKY}},
      {&F::LabelLargeBlueStrokeCenterTF, D, SIZE_LARGE, ALIGN_CENTER, {COLOR_WHITE, SKY}},
      {&F::LabelXLargeBlueStrokeCenterTF, D, SIZE_XLARGE, ALIGN_CENTER, {COLOR_WHITE, SKY}},
      {&F::LabelMediumBlueStrokeRightTF, D, SIZE_MEDIUM, ALIGN_RIGHT, {COLOR_WHITE, SKY}},
      {&F::LabelSmallBlueStrokeFontMBLeftTF, B, SIZE_SMALL, ALIGN_LEFT, {COLOR_WHITE, SKY}},
      {&F::LabelMediumBlueStrokeFontMBCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_WHITE, SKY}},
      {&F::LabelMediumBlueStrokeFontMBLeftTF, B, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_WHITE, SKY}},
      {&F::LabelLargeBlueStrokeFontMBCenterTF, B, SIZE_LARGE, ALIGN_CENTER, {COLOR_WHITE, SKY}},
      {&F::LabelSmallWhiteStrokeLeftTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelMediumWhiteStrokeLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelLargeWhiteStrokeLeftTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelXLargeWhiteStrokeLeftTF, D, SIZE_XLARGE, ALIGN_LEFT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelSmallWhiteStrokeCenterTF, D, SIZE_SMALL, ALIGN_CENTER, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelMediumWhiteStrokeCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelLargeWhiteStrokeCenterTF, D, SIZE_LARGE, ALIGN_CENTER, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelXLargeWhiteStrokeCenterTF, D, SIZE_XLARGE, ALIGN_CENTER, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelLargeWhiteStrokeRightTF, D, SIZE_LARGE, ALIGN_RIGHT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelMediumWhiteStrokeRightTF, D, SIZE_MEDIUM, ALIGN_RIGHT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelSmallWhiteStrokeRightTF, D, SIZE_SMALL, ALIGN_RIGHT, {COLOR_WHITE, COLOR_BLACK}},
      {&F::LabelMediumBlackFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelSmallBlackFontHCenterTF, D, SIZE_SMALL, ALIGN_CENTER, {COLOR_BLACK}},
      {&F::LabelMediumBlackFontHCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_BLACK}},
      {&F::LabelLargeBlackFontHCenterTF, D, SIZE_LARGE, ALIGN_CENTER, {COLOR_BLACK}},
      {&F::LabelSmallBlackFontMBLeftTF, B, SIZE_SMALL, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelMediumBlackFontMBLeftTF, B, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelLargeBlackFontMBLeftTF, B, SIZE_LARGE, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelMediumBlackFontMBCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_BLACK}},
      {&F::LabelLargeBlackFontMBCenterTF, B, SIZE_LARGE, ALIGN_CENTER, {COLOR_BLACK}},
      {&F::LabelSmallBlackFontMLeftTF, R, SIZE_SMALL, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelMediumBlackFontMLeftTF, R, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelMediumBlackFontMCenterTF, R, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_BLACK}},
      {&F::LabelSmallBlueFontMBLeftTF, B, SIZE_SMALL, ALIGN_LEFT, {COLOR_DARK_BLUE}},
      {&F::LabelSmallBlueFontHLeftTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_DARK_BLUE}},
      {&F::LabelMediumBlueFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_DARK_BLUE}},
      {&F::LabelMediumBlueFontHCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_DARK_BLUE}},
      {&F::LabelLargeBlueFontMBCenterTF, B, SIZE_LARGE, ALIGN_CENTER, {COLOR_DARK_BLUE}},
      {&F::LabelLargeBlueFontHCenterTF, D, SIZE_LARGE, ALIGN_CENTER, {COLOR_DARK_BLUE}},
      {&F::LabelSmallRedFontHLeftTF, D, SIZE_SMALL, ALIGN_LEFT, {COLOR_DARK_RED}},
      {&F::LabelSmallRedFontHCenterTF, D, SIZE_SMALL, ALIGN_CENTER, {COLOR_DARK_RED}},
      {&F::LabelSmallRedFontHRightTF, D, SIZE_SMALL, ALIGN_RIGHT, {COLOR_DARK_RED}},
      {&F::LabelMediumRedFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_DARK_RED}},
      {&F::LabelMediumRedFontHCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_DARK_RED}},
      {&F::LabelMediumRedFontHRightTF, D, SIZE_MEDIUM, ALIGN_RIGHT, {COLOR_DARK_RED}},
      {&F::LabelMediumRedStrokeFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_WHITE, COLOR_DARK_RED}},
      {&F::LabelMediumRedStrokeFontHCenterTF, B, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_WHITE, COLOR_DARK_RED}},
      {&F::LabelSmallBrownStrokeFontHCenterTF, D, SIZE_SMALL, ALIGN_CENTER, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelMediumBrownStrokeFontHCenterTF, D, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelMediumBrownStrokeFontHLeftTF, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelLargeBrownStrokeFontHCenterTF, D, SIZE_LARGE, ALIGN_CENTER, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelLargeBrownStrokeFontHLeftTF, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelXLargeBrownStrokeFontHCenterTF, D, SIZE_XLARGE, ALIGN_CENTER, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelXLargeBrownStrokeFontHLeftTF, D, SIZE_XLARGE, ALIGN_LEFT, {COLOR_WHITE, COLOR_BROWN}},
      {&F::LabelLockedRaceCallout, D, SIZE_LARGE, ALIGN_CENTER, {COLOR_BROWN}},
      {&F::LabelIsoMessage, D, SIZE_MEDIUM, ALIGN_CENTER, {COLOR_WHITE}},
      {&F::LabelExpiresInWeeklyOffer, R, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_BLACK}},
      {&F::LabelMobileOptionsGrey, D, SIZE_LARGE, ALIGN_LEFT, {COLOR_DARK_GREY}},
      {&F::LabelMobileOptionsGreySmaller, D, SIZE_MEDIUM, ALIGN_LEFT, {COLOR_DARK_GREY}},
  };
  for (const NamedFormat& f : named) this->*f.field = Find(f.font, f.size, InkOf(f.nominal), f.align, 0);
}

Ref<BitmapTextFormat> LarchTheme_Font::Get(Literal font, Literal size, Literal colour, Literal align,
                                           Literal stroke, int shadow) const {
  return Find(font, size, {InEdition(colour), InEdition(stroke)}, align, shadow);
}

Ref<BitmapTextFormat> LarchTheme_Font::Find(Literal font, Literal size, Ink ink, Literal align,
                                            int shadow) const {
  // The display face has the letters of one language only.
  if (font == FONT_DEFAULT && base::LocalizationManager::UseMultilingualFont()) font = FONT_MYRIAD_PRO_BOLD;
  const std::optional<uint32_t> outline = ColourOf(ink.stroke);
  if (outline) shadow = 0;
  const std::string key =
      font + "_" + size + "_" + ink.colour + "_" + ink.stroke + "_" + align + "_" + std::to_string(shadow);
  Ref<BitmapTextFormat>& format = fFormats[key];
  if (!format)
    format = Make<BitmapTextFormat>(font, GetFontSize(font, size), ColourOf(ink.colour).value_or(0), align,
                                    false, false, outline, shadow);
  return format;
}

}  // namespace larch
