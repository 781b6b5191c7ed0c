// Places the parts of the friend picker, by their style names.
#include "larch/theme/LarchTheme.h"
#include "ui/button/TabBar.h"
#include "ui/layout/TiledLayout.h"
#include "ui/list/List.h"
#include "ui/text/BitmapTextRenderer.h"

namespace larch {

using ui::Align, ui::Axis, ui::Look, ui::TabBar;

static void Write(Button& button) {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  button.SetLabelFormat(Look::DEFAULT, fonts.LargeButtonGreenTF);
  for (const Look look : {Look::DISABLED, Look::SELECTED_DISABLED})
    button.SetLabelFormat(look, fonts.LargeButtonDisabledTF);
}

void LarchTheme::StyleFriendPicker() {
  constexpr int width = 560;
  const bool isMobile = core::SystemCore::IsMobile();

  SetInitializerForClass<TabBar>(
      [](TabBar& tabs) {
        tabs.setX(Scaled(2));
        tabs.SetGap(Scaled(-3));
        tabs.SetSize(tabs.DataProvider()->Length() * Scaled(137), Scaled(40));
        tabs.SetCustomTabName(TAB_PINK);
      },
      "friend-select-categories-tab");
  SetInitializerForClass<ui::List>(
      [isMobile](ui::List& list) {
        const Ref<ui::TiledRowsLayout> rows = Make<ui::TiledRowsLayout>();
        rows->SetUseSquareTiles(false);
        rows->SetTileHorizontalAlign(Align::LEFT);
        rows->SetHorizontalAlign(Align::LEFT);
        rows->SetTypicalItemWidth(Scaled(260));
        rows->SetTypicalItemHeight(Scaled(50));
        rows->SetGap(Scaled(4));
        list.SetLayout(rows);
        list.AutoResetSelected = true;
        ui::Place(list, {11, 57, 538, 320});
        if (isMobile)
          list.ScrollerProperties()->Set(&ui::Scroller::SetScrollPolicy, Axis::HORIZONTAL, "off");
        else
          list.ScrollerProperties()->Set(&ui::Scroller::SetScrollBarDisplayMode, "fixed");
      },
      "friend-select-friends-list");

  const auto button = [this](Literal name, Literal like, auto andThen) {
    SetInitializerForClass<Button>(
        [=, this](Button& button) {
          Style<Button>(button, like);
          andThen(button);
        },
        name);
  };
  button("friend-select-send-button", BUTTON_ROUNDED_GREEN, [](Button& send) {
    ui::Place(send, {width / 2 - 150, 386, 300});
    Write(send);
  });
  button("friend-select-recommended-join", BUTTON_ROUNDED_54x54_GREEN, Write);
  button("friend-select-recommended-miss", BUTTON_ROUNDED_54x54_BLUE, Write);
  button("friend-select-recommended-exit-list", BUTTON_ROUNDED_32x32_BLUE,
         [](Button& exit) { exit.SetPaddingTop(Scaled(10)); });

  using ui::BitmapTextRenderer;
  SetInitializerForClass<BitmapTextRenderer>(
      [](BitmapTextRenderer& text) { text.SetTF(Fonts().LabelLargeWhiteStrokeCenterTF); },
      "friend-select-recommended-info");
  SetInitializerForClass<BitmapTextRenderer>(
      [](BitmapTextRenderer& text) { text.SetTF(Fonts().LabelMediumWhiteStrokeLeftTF); },
      "friend-select-recommended-desc");
}

}  // namespace larch
