#include "tests/scenes/plain/PlainTheme.h"

#include "platform/display/Display.h"
#include "ui/ProgressBar.h"
#include "ui/button/CheckBox.h"
#include "ui/layout/StackLayout.h"
#include "ui/popup/Dialog.h"
#include "ui/text/TextInput.h"

using namespace ui;

void PlainTheme::Start() {
  struct Statics {
    Ref<PlainTheme> theme = Make<PlainTheme>(platform::Display::Current().stage());
  };
  Context::Of<Statics>();
}

Ref<BitmapTextFormat> PlainTheme::Text(double size, uint32_t colour, const std::string& align) {
  return Make<BitmapTextFormat>("Body", size, colour, align);
}

void PlainTheme::Construct() {
  AddedWatcher::Construct();
  StyleTexts();
  StyleButtons();
  StyleBars();
  StylePopups();
  StyleLists();
}

void PlainTheme::StyleTexts() {
  const auto text = [format = Text()](BitmapTextRenderer& renderer) {
    if (!renderer.TF()) renderer.SetTF(format);
  };
  SetInitializerForClass<BitmapTextRenderer>(text);
  SetInitializerForClass<Label>(text);
  SetInitializerForClass<TextInput>([](TextInput& input) {
    input.SetBackgroundSkin(Make<NineSliceImage>(Panel(0xE4EFE9)));
    input.SetBackgroundFocusedSkin(Make<NineSliceImage>(Panel(0xFFFFFF)));
    input.SetBackgroundDisabledSkin(Make<NineSliceImage>(Panel(0x8FAA9C)));
    input.SetPadding(4);
    input.SetFont("Body", 16, 0x20352B);
  });
}

constexpr uint32_t kPaper = 0xF4F1E4, kInk = 0x2B3A33;

struct Tint {
  Look look;
  uint32_t rgb;
};

template <size_t N>
static void Paint(Button& button, const Tint (&tints)[N], int radius = 6) {
  for (const auto& [look, rgb] : tints)
    button.SetSkin(look, Make<NineSliceImage>(PlainTheme::Panel(rgb, radius)));
}

static void Write(Button& button, uint32_t rgb) {
  button.SetLabelFormat(Look::DEFAULT, PlainTheme::Text(16, rgb));
  button.SetLabelFormat(Look::DISABLED, PlainTheme::Text(16, 0xC9D4CF));
  button.SetLabelFormat(Look::SELECTED_DISABLED, PlainTheme::Text(16, 0xDDD6C8));
}

void PlainTheme::StyleButtons() {
  static constexpr Tint blue[] = {{Look::DEFAULT, 0x2F6FB0},
                                  {Look::HOVER, 0x4A8ED3},
                                  {Look::DOWN, 0x1F4C7A},
                                  {Look::DISABLED, 0x7E8F88},
                                  {Look::DEFAULT_SELECTED, 0xC9821A},
                                  {Look::SELECTED_HOVER, 0xE39C33},
                                  {Look::SELECTED_DOWN, 0x8F5A0C},
                                  {Look::SELECTED_DISABLED, 0x9C8F78}};
  const auto plain = [](Button& button) {
    Paint(button, blue);
    Write(button, 0xFFFFFF);
    button.SetPaddings(6, 12, 6, 12);
  };
  SetInitializerForClass<Button>(plain);
  for (const Literal name : {Dialog::OK_BUTTON, Dialog::CANCEL_BUTTON}) {
    const auto answer = [plain, name](Button& button) {
      plain(button);
      button.SetHelperId(name);
    };
    SetInitializerForClass<Button>(answer, name);
  }
  static constexpr Tint tab[] = {{Look::DEFAULT, 0xA9BDB2},        {Look::HOVER, 0xC2D3C9},
                                 {Look::DOWN, 0x8FA69A},           {Look::DISABLED, 0x7E8F88},
                                 {Look::DEFAULT_SELECTED, kPaper}, {Look::SELECTED_DISABLED, 0x9FB0A6}};
  SetInitializerForClass<Button>(
      [](Button& button) {
        Paint(button, tab);
        Write(button, kInk);
        button.SetPaddings(6, 12, 6, 12);
      },
      "qelt-tabbar-tab");
  static constexpr Tint red[] = {{Look::DEFAULT, 0xC2453A}, {Look::HOVER, 0xE0645A}, {Look::DOWN, 0x8C2A21}};
  SetInitializerForClass<Button>(
      [](Button& button) {
        Paint(button, red);
        button.SetIcon(Look::DEFAULT, Picture(Sign::CROSS));
        button.SetPadding(4);
      },
      "close");
  SetInitializerForClass<CheckBox>([](CheckBox& box) {
    constexpr Tint tints[] = {{Look::DEFAULT, 0xE4EFE9},
                              {Look::HOVER, 0xFFFFFF},
                              {Look::DOWN, 0xB4C7BD},
                              {Look::DISABLED, 0x8FAA9C},
                              {Look::DEFAULT_SELECTED, 0xE4EFE9},
                              {Look::SELECTED_HOVER, 0xFFFFFF},
                              {Look::SELECTED_DOWN, 0xB4C7BD},
                              {Look::SELECTED_DISABLED, 0x8FAA9C}};
    for (const auto& [look, rgb] : tints) {
      const Ref<Sprite> icon = Make<Sprite>();
      const Ref<NineSliceImage> frame = Make<NineSliceImage>(Panel(rgb, 4));
      frame->setWidth(20);
      frame->setHeight(20);
      icon->addChild(frame);
      if (look >= Look::DEFAULT_SELECTED) {
        const Ref<platform::Image> mark =
            Picture(Sign::CHECK, look == Look::SELECTED_DISABLED ? 0x5E7569 : kInk);
        mark->setX(2);
        mark->setY(2);
        icon->addChild(mark);
      }
      box.SetIcon(look, icon);
    }
    Write(box, 0xFFFFFF);
    box.SetGap(8);
  });
}

void PlainTheme::StyleBars() {
  SetInitializerForClass<ProgressBar>([](ProgressBar& bar) {
    bar.SetBackgroundSkin(Make<NineSliceImage>(Panel(0x2B5C46, 9)));
    bar.SetFillSkin(Make<NineSliceImage>(Panel(0x7BD389, 7)));
    bar.SetFillDisabledSkin(Make<NineSliceImage>(Panel(0x8FAA9C, 7)));
    bar.SetPadding(2);
  });
}

void PlainTheme::StylePopups() {
  const auto popup = [](Popup& window) {
    window.SetBackgroundSkin(Make<NineSliceImage>(Panel(kPaper, 10)));
    window.SetPaddingTop(16);  // with the header, what forms count for it
    if (!window.ShowCloseButton) return;
    const Ref<Button> close = Make<Button>("", "close");
    close->SetHelperId(window.HelperId() + "-popup-close-button-");
    close->Keep(close->OnRelease.add(WhileAlive(&window, [&window] { window.Close(); })));
    window.HeaderProperties()->Set(&ScreenHeader::SetRightItems, {close});
  };
  SetInitializerForClass<Popup>(popup);
  SetInitializerForClass<Form>(popup);
  SetInitializerForClass<ScreenHeader>([](ScreenHeader& header) {
    header.SetPaddings(7, 8, 7, 16);
    header.SetMinHeight(38);
    header.TitleProperties()->Set(&Label::SetTF, Text(18, kInk));
  });
  SetInitializerForClass<Callout>([](Callout& callout) {
    constexpr uint32_t rgb = 0xFFE9A8;
    callout.SetBackgroundSkin(Make<NineSliceImage>(Panel(rgb)));
    for (const auto side :
         {Callout::Side::TOP, Callout::Side::RIGHT, Callout::Side::BOTTOM, Callout::Side::LEFT}) {
      callout.SetArrowSkin(side, Arrow(side, rgb));
      callout.SetArrowGap(side, -1);
    }
    callout.SetPadding(8);
  });

  SetInitializerForClass<Dialog>([](Dialog& dialog) { dialog.SetSize(352, 128); });
  SetInitializerForClass<Label>(
      [](Label& text) {
        text.SetTF(Text(16, kInk, "center"));
        text.SetWordWrap(true);
        text.SetSize(320, 70);
        text.setX(16);
      },
      Dialog::TEXT);
  SetInitializerForClass<LayoutGroup>(
      [](LayoutGroup& buttons) {
        buttons.SetLayout(Make<HorizontalLayout>());
        buttons.setWidth(352);
        buttons.setY(84);
      },
      Dialog::BUTTON_GROUP);
}
