// The labels of buttons, and what else an edition writes in its own texts.
#include "larch/theme/EditionLooks.h"
#include "larch/theme/LarchTheme.h"
#include "platform/data/Files.h"
#include "platform/text/Typeface.h"
#include "ui/button/CheckBox.h"
#include "ui/popup/Callout.h"
#include "ui/popup/ScreenHeader.h"
#include "ui/text/BitmapTextRenderer.h"
#include "ui/text/TextInput.h"

namespace larch {

using ui::Look;
using Font = LarchTheme_Font;
using Names = StyleNames;

struct Words {
  Literal name;  // of the style
  Font::Named Font::*usual;
  Font::Named Font::*disabled;
};
constexpr Words kWords[] = {
    {Names::BUTTON_DEFAULT, &Font::SmallButtonTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_GREEN, &Font::SmallButtonGreenTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_PINK, &Font::SmallButtonTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_ADD_BOOSTER, &Font::SmallButtonTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_HEADER, &Font::SmallButtonTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_ROUNDED_GREEN, &Font::MediumButtonGreenTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_22x22_PINK, &Font::SmallButtonTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_ROUNDED_22x22_BLUE, &Font::SmallButtonBlueTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_ROUNDED_22x22_GREEN, &Font::SmallButtonGreenTF, &Font::SmallButtonDisabledTF},
    {Names::BUTTON_ROUNDED_32x32_BLUE, &Font::MediumButtonBlueTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_32x32_GREEN, &Font::MediumButtonGreenTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_32x32_PINK, &Font::MediumButtonTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_46x46_BLUE, &Font::MediumButtonBlueTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_46x46_GREEN, &Font::MediumButtonGreenTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_46x46_PINK, &Font::MediumButtonTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_54x54_BLUE, &Font::MediumButtonBlueTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_54x54_GREEN, &Font::MediumButtonGreenTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_ROUNDED_54x54_PINK, &Font::MediumButtonTF, &Font::MediumButtonDisabledTF},
    {Names::BUTTON_TILE, &Font::LabelMediumBlackFontHLeftTF, &Font::LabelMediumBlackFontHLeftTF},
    {"", &Font::MediumButtonGreenTF, &Font::MediumButtonDisabledTF},
};

void LarchTheme::AddFaces(const std::string& edition) {
  for (const auto& [family, file] :
       {std::pair(Font::FONT_DEFAULT, "default"), std::pair(Font::FONT_MYRIAD_PRO_BOLD, "bold"),
        std::pair(Font::FONT_MYRIAD_PRO, "regular")})
    platform::Fonts::Current().add(
        family, platform::Files::Current().embedded(edition + "/font-" + file + ".ttf").value());
}

void LarchTheme::WriteLabels() {
  for (const Words& words : kWords)
    Refine<Button>(words.name, [&words](Button& button) {
      button.SetLabelFormat(Look::DEFAULT, Fonts().*words.usual);
      for (const Look look : {Look::DISABLED, Look::SELECTED_DISABLED})
        button.SetLabelFormat(look, Fonts().*words.disabled);
    });
  Refine<Button>("", [](Button& tab) { tab.SetLabelFormat(Look::DEFAULT_SELECTED, Fonts().MediumButtonTF); });
  Refine<Button>(BUTTON_NO_INITIALIZER, [](Button& button) {
    button.SetLabelFormat(Look::DEFAULT, Fonts().LabelLargeBlueStrokeLeftTF);
    button.SetLabelFormat(Look::HOVER, Fonts().LabelXLargeBlueStrokeLeftTF);
  });
  Refine<Button>(BUTTON_GEMS_OFFER, [](Button& button) {
    button.SetLabelFormat(Look::DEFAULT,
                          Fonts().Get(Font::FONT_MYRIAD_PRO_BOLD, Font::SIZE_MEDIUM, Font::COLOR_RED,
                                      Font::ALIGN_LEFT, "", Font::SHADOW_SMALL));
  });
  Refine<Button>(TAB_PINK, [this](Button& tab) {
    for (const auto& [look, colour] :
         {std::pair(Look::DEFAULT, TAB_COLOR()), std::pair(Look::DISABLED, Font::COLOR_GREY),
          std::pair(Look::DEFAULT_SELECTED, Font::COLOR_WHITE)})
      tab.SetLabelFormat(look, Fonts().Get(Font::FONT_DEFAULT, Font::SIZE_BIGGER_SMALL, colour));
  });
  Refine<ui::CheckBox>(
      "", [](ui::CheckBox& box) { box.SetLabelFormat(Look::DEFAULT, Fonts().LabelSmallBlackFontMBLeftTF); });

  StyleClass<Button>("HudItemRenderer", [](Button& button) {
    const Literal size = core::SystemCore::IsMobile() ? Font::SIZE_MEDIUM : Font::SIZE_BIGGER_SMALL;
    button.SetLabelFormat(Look::DEFAULT, Fonts().Get(Font::FONT_MYRIAD_PRO_BOLD, size, Font::COLOR_WHITE,
                                                     Font::ALIGN_CENTER, Font::COLOR_BLACK));
  });

  Refine<ui::ScreenHeader>("", [](ui::ScreenHeader& header) {
    header.TitleProperties()->Set(
        &ui::BitmapTextRenderer::SetTF,
        Fonts().Get(Font::FONT_DEFAULT, Font::SIZE_LARGE, Font::COLOR_WHITE, Font::ALIGN_CENTER));
    header.SetPaddingTop(Scaled(8));
  });
  Refine<ui::TextInput>("", [this](ui::TextInput& input) {
    input.SetFont(Font::FONT_DEFAULT, Scaled(core::SystemCore::IsMobile() ? 24 : 18), INPUT_COLOR());
  });
  Refine<ui::Callout>(CALLOUT_BLUE, [](ui::Callout& callout) {
    // Over the bubble's edge, and below over its shadow, too.
    using Side = ui::Callout::Side;
    for (const Side side : {Side::TOP, Side::RIGHT, Side::LEFT}) callout.SetArrowGap(side, Scaled(-2));
    callout.SetArrowGap(Side::BOTTOM, Scaled(-3));
  });
}

void LarchTheme::Add(const EditionLooks& looks) {
  for (const EditionLooks::Borrowed& button : looks.borrowed)
    SetInitializerForClass<Button>([this, &button](Button& target) { Style<Button>(target, button.like); },
                                   button.name);
  for (const ButtonLook& look : looks.buttons)
    SetInitializerForClass<Button>([&look](Button& button) { Dress(button, look); }, look.name);
  for (const EditionLooks::Room& room : looks.rooms)
    Refine<Button>(room.name, [&room](Button& button) {
      if (!std::isnan(room.top)) button.SetPaddingTop(Scaled(room.top));
      if (!std::isnan(room.gap)) button.SetGap(Scaled(room.gap));
    });
  constexpr ButtonLook::Shape kRow{
      .vertical = "", .disabled = "button-skin-disabled", .selected = "selected"};
  for (const Literal row : {"PetPickerForRaceTileRenderer", "UnitChroniclesTileRenderer",
                            "RaceScoresPlayersPositionsTileRenderer"})
    StyleClass<Button>(row, [&looks, kRow](Button& tile) { Dress(tile, {"", looks.rows, kRow}); });
}

}  // namespace larch
