#include "assets/DynamicSprite.h"
#include "larch/theme/HeaderMultiSkin.h"
#include "larch/theme/LarchTheme.h"
#include "ui/layout/StackLayout.h"
#include "ui/popup/Callout.h"
#include "ui/popup/Dialog.h"

namespace larch {

using ui::Align, ui::Callout, ui::Dialog, ui::Look, ui::Popup, ui::ScreenHeader;

static Ref<Button> CloseButton(Popup& window) {
  const Ref<Button> close = Make<Button>("", assets::DynamicSprite::Get("ui", Icons::ICON_CLOSE_BIG),
                                         StyleNames::BUTTON_NO_INITIALIZER);
  close->SetHelperId(window.HelperId() + "-popup-close-button-");
  close->SetIcon(Look::HOVER, assets::DynamicSprite::Get("ui", Icons::ICON_CLOSE_BIG_HOVER));
  close->SetMinTouchWidth(32);
  close->SetMinTouchHeight(32);
  close->Keep(close->OnRelease.add(WhileAlive(&window, [&window] { window.Close(); })));
  return close;
}

static void StylePopup(Popup& window) {
  const Ref<NineSliceImage> frame = Make<NineSliceImage>(Textures::FORM_BG_SCALE9);
  frame->setHeight(Scaled(60));  // as high as what it holds, even where its picture is higher
  window.SetBackgroundSkin(frame);
  window.SetPaddings(Scaled(16), 0, core::SystemCore::IsMobile() ? 0 : Scaled(8), 0);
  if (window.ShowCloseButton)
    window.HeaderProperties()->Set(&ScreenHeader::SetRightItems, {CloseButton(window)});
}

void LarchTheme::StyleWindows() {
  SetInitializerForClass<Popup>(StylePopup);
  SetInitializerForClass<ui::Form>(StylePopup);
  StyleClass<Popup>("HMPopup", StylePopup);
  SetInitializerForClass<ScreenHeader>([](ScreenHeader& header) {
    header.SetBackgroundSkin(Make<HeaderMultiSkin>());
    header.SetVerticalAlign(Align::TOP);
  });

  constexpr std::pair<Callout::Side, Literal> arrows[] = {{Callout::Side::TOP, "callout-arrow-top"},
                                                          {Callout::Side::RIGHT, "callout-arrow-right"},
                                                          {Callout::Side::BOTTOM, "callout-arrow-bot"},
                                                          {Callout::Side::LEFT, "callout-arrow-left"}};
  SetInitializerForClass<Callout>([arrows](Callout& callout) {
    callout.SetBackgroundSkin(Invisible(Scaled(10)));
    for (const auto& [side, frame] : arrows) callout.SetArrowSkin(side, Invisible(Scaled(8)));
  });
  SetInitializerForClass<Callout>(
      [arrows](Callout& callout) {
        callout.SetBackgroundSkin(Make<NineSliceImage>(CALLOUT_BLUE_BG_SKIN));
        for (const auto& [side, frame] : arrows) callout.SetArrowSkin(side, Picture(frame));
        callout.SetPaddings(0, Scaled(10), Scaled(12), Scaled(6));
      },
      CALLOUT_BLUE);

  constexpr int width = 400, height = 200, buttons = 100;
  SetInitializerForClass<Dialog>([](Dialog& dialog) { dialog.SetSize(Scaled(width), Scaled(height)); });
  SetInitializerForClass<ui::Label>(
      [](ui::Label& text) {
        text.SetTF(Fonts().LabelMediumBlueFontHCenterTF);
        text.SetWordWrap(true);
        ui::Place(text, {20, 20, width - 40, height - buttons});
      },
      Dialog::TEXT);
  SetInitializerForClass<ui::LayoutGroup>(
      [](ui::LayoutGroup& group) {
        const Ref<ui::HorizontalLayout> row = Make<ui::HorizontalLayout>();
        row->SetGap(Scaled(20));
        group.SetLayout(row);
        ui::Place(group, {0, height - buttons, width, buttons});
      },
      Dialog::BUTTON_GROUP);
  for (const auto& [name, like] : {std::pair(Dialog::OK_BUTTON, BUTTON_ROUNDED_32x32_BLUE),
                                   std::pair(Dialog::CANCEL_BUTTON, BUTTON_ROUNDED_32x32_GREEN)})
    SetInitializerForClass<Button>(
        [this, like = like](Button& button) {
          Style<Button>(button, like);
          button.setWidth(Scaled(100));
        },
        name);
}

}  // namespace larch
