// Everything that Hollowmere's theme styles, in each state, with the real pictures and fonts.
#include "hm/HMTheme.h"
#include "larch/theme/HeaderCallout.h"
#include "larch/theme/PanelMultiSkin.h"
#include "larch/theme/ShopTiles.h"
#include "platform/display/Display.h"
#include "platform/display/Touch.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/game/Hollowmere.h"
#include "ui/ProgressBar.h"
#include "ui/Words.h"
#include "ui/button/TabBar.h"
#include "ui/layout/LayoutGroup.h"
#include "ui/layout/StackLayout.h"
#include "ui/popup/Callout.h"
#include "ui/popup/Dialog.h"
#include "ui/scroll/ScrollBar.h"
#include "ui/text/TextInput.h"

using namespace ui;
using hm::HMTheme;
using platform::TouchPhase;

// ---- Buttons

// Shows a button as if it were touched.
static void Touch(Button& button, TouchPhase phase) {
  platform::TouchEvent event({{0, phase, {}, {}, {RefTo(&button)}}});
  button.onTouch.dispatch(event);
  button.setTouchable(false);
}

static void Bring(Button& button, int state) {
  button.SetIsSelected(state >= 4);
  if (state % 4 == 1) Touch(button, TouchPhase::HOVER);
  if (state % 4 == 2) Touch(button, TouchPhase::BEGAN);
  if (state % 4 == 3) button.SetIsEnabled(false);
}

// ---- The sheet

// Rows under each other, then in the next column.
class Sheet {
 public:
  explicit Sheet(Sprite& page) : fPage(page) {}

  void Put(const std::string& caption, const std::vector<Ref<DisplayObject>>& parts, double gap = 4) {
    const Ref<LayoutGroup> row = Make<LayoutGroup>();
    const Ref<HorizontalLayout> layout = Make<HorizontalLayout>();
    layout->SetGap(SystemCore::Scaled(gap));
    layout->SetVerticalAlign(Align::TOP);
    row->SetLayout(layout);
    for (const Ref<DisplayObject>& part : parts) row->addChild(part);
    const Ref<Label> label = Add(fPage, Text(HMTheme::Fonts().LabelSmallBlackFontMLeftTF, caption));
    fPage.addChild(row);
    for (const Ref<UIControl>& control : {Ref<UIControl>(label), Ref<UIControl>(row)}) control->Validate();
    const double height = label->height() + row->height() + SystemCore::Scaled(6);
    if (fY + height > fPage.stage()->height()) {
      fX += fWidest + SystemCore::Scaled(16);
      fY = kTop();
      fWidest = 0;
    }
    label->setX(fX);
    label->setY(fY);
    row->setX(fX);
    row->setY(fY + label->height());
    fY += height;
    fWidest = std::max({fWidest, row->width(), label->width()});
  }

 private:
  static double kTop() { return SystemCore::Scaled(60); }
  Sprite& fPage;
  double fX = SystemCore::Scaled(8), fY = kTop(), fWidest = 0;
};

template <class T>
static void PutStates(Sheet& sheet, const std::string& style, const std::string& caption) {
  std::vector<Ref<DisplayObject>> all;
  for (int state = 0; state < 8; ++state) {
    const Ref<T> button = Make<T>(caption, style);
    Bring(*button, state);
    all.push_back(button);
  }
  sheet.Put(style.empty() ? ClassName<T>() : style, all);
}

static void ShowButtons(Sheet& sheet) {
  for (const std::string& style : HMTheme::Instance()->StyleNamesOf<Button>())
    if (style.find("warren") != 0 && style.find("friend") != 0) PutStates<Button>(sheet, style, "Feed");
  for (const std::string& style : HMTheme::Instance()->StyleNamesOf<CheckBox>())
    PutStates<CheckBox>(sheet, style, "");
}

// Has the look of the shop's tiles by its name.
class UITileRenderer : public GenericItemRenderer {
 protected:
  void Initialize() override {
    const larch::ShopTiles tiles = larch::ShopTiles::Here();
    SetSize(tiles.width, tiles.height);
    SetLabelFormat(Look::DEFAULT, HMTheme::Fonts().LabelMediumBlackFontHLeftTF);
  }
  void RenderItem() override { SetCaption(ToText(fData)); }
};

static void ShowOthers(Sheet& sheet) {
  for (const std::string& style : HMTheme::Instance()->StyleNamesOf<ProgressBar>()) {
    std::vector<Ref<DisplayObject>> bars;
    for (const int value : {0, 30, 100}) {
      const Ref<ProgressBar> bar = Make<ProgressBar>();
      if (!style.empty()) bar->NamesList().Add(style);
      bar->SetMaximum(100);
      bar->SetValue(value);
      bar->SetSize(SystemCore::Scaled(120),
                   SystemCore::Scaled(style == HMTheme::PBAR_ROUNDED_GREEN_BIG ? 52 : 13));
      bars.push_back(bar);
    }
    sheet.Put(style.empty() ? "ProgressBar" : style, bars);
  }

  std::vector<Ref<DisplayObject>> inputs, scrollBars, panels;
  for (const bool isEnabled : {true, false}) {
    const Ref<TextInput> input = Make<TextInput>();
    input->SetText("Mossy");
    input->SetSize(SystemCore::Scaled(120), SystemCore::Scaled(30));
    input->SetIsEnabled(isEnabled);
    inputs.push_back(input);
  }
  sheet.Put("TextInput", inputs);

  for (const Axis axis : kAxes) {
    const Ref<ScrollBar> bar = Make<ScrollBar>(axis);
    axis == Axis::HORIZONTAL ? bar->setWidth(SystemCore::Scaled(160))
                             : bar->setHeight(SystemCore::Scaled(160));
    bar->SetMaximum(100);
    bar->SetPage(20);
    bar->SetValue(30);
    scrollBars.push_back(bar);
  }
  sheet.Put("ScrollBar", scrollBars);

  using larch::PanelMultiSkin;
  for (const int colour : {PanelMultiSkin::PANEL_MULTI_SKIN_WHITE, PanelMultiSkin::PANEL_MULTI_SKIN_CREME}) {
    const Ref<PanelMultiSkin> panel = Make<PanelMultiSkin>(colour);
    panel->SetSize(SystemCore::Scaled(140), SystemCore::Scaled(100));
    panels.push_back(panel);
  }
  sheet.Put("PanelMultiSkin", panels);

  const Ref<List> shop = Make<List>();
  shop->NamesList().Add(HMTheme::LIST_DEFAULT_INITIALIZER_6_TILES);
  shop->SetItemRendererType(Class<UITileRenderer>());
  shop->SetDataProvider(Make<ListCollection>(std::vector<std::string>{"Fox", "Cat", "Owl", "Elk", "Bat"}));
  sheet.Put(HMTheme::LIST_DEFAULT_INITIALIZER_6_TILES, {shop});
}

static void ShowTexts(Sheet& sheet) {
  const larch::LarchTheme_Font& fonts = HMTheme::Fonts();
  using Font = larch::LarchTheme_Font;
  for (const Literal family : {Font::FONT_DEFAULT, Font::FONT_MYRIAD_PRO_BOLD, Font::FONT_MYRIAD_PRO})
    for (const Literal size : {Font::SIZE_SMALL, Font::SIZE_BIGGER_SMALL, Font::SIZE_MEDIUM, Font::SIZE_BIG,
                               Font::SIZE_LARGE, Font::SIZE_XLARGE, Font::SIZE_XXLARGE})
      sheet.Put(family + " " + size,
                {Text(fonts.Get(family, size, Font::COLOR_WHITE, Font::ALIGN_LEFT, Font::COLOR_BLACK),
                      "Mossy 1,250")});
  for (const auto& [name, format] :
       {std::pair("LabelMediumBlueStrokeLeftTF", fonts.LabelMediumBlueStrokeLeftTF),
        {"LabelMediumRedStrokeFontHLeftTF", fonts.LabelMediumRedStrokeFontHLeftTF},
        {"LabelLargeBrownStrokeFontHLeftTF", fonts.LabelLargeBrownStrokeFontHLeftTF},
        {"LabelMediumBlueFontHLeftTF", fonts.LabelMediumBlueFontHLeftTF},
        {"LabelMediumRedFontHLeftTF", fonts.LabelMediumRedFontHLeftTF},
        {"LabelMobileOptionsGrey", fonts.LabelMobileOptionsGrey}})
    sheet.Put(name, {Text(format, "Mossy 1,250")});
}

static Ref<Callout> BlueCallout() {
  const Ref<Callout> callout = Make<Callout>();
  callout->NamesList().Add(HMTheme::CALLOUT_BLUE);
  callout->IgnoreStageClicks = true;
  return callout;
}

static void ShowWindows(Sheet& sheet) {
  const Ref<Button> origin = Make<Button>("Coins", HMTheme::BUTTON_ROUNDED_54x54_PINK);
  sheet.Put("", {Make<platform::Quad>(SystemCore::Scaled(200), 1, 0xB7DDE8), origin}, 0);
  for (const Literal direction :
       {Callout::DIRECTION_UP, Callout::DIRECTION_RIGHT, Callout::DIRECTION_DOWN, Callout::DIRECTION_LEFT})
    Callout::Show(Make<larch::HeaderCallout>("Coins", "They grow at home."), origin,
                  {.Direction = direction, .IsModal = false, .Factory = BlueCallout});
  const Ref<Screen> content = Make<Screen>();
  content->SetSize(SystemCore::Scaled(300), SystemCore::Scaled(160));
  const Ref<Form> window = content->ShowAsForm("New pets", true, "styles-window");
  window->setY(window->y() - SystemCore::Scaled(100));
  Dialog::Show({"Restart", "OK", "Later", "New pets have moved in."}, nullptr, "styles-dialog")
      ->setY(window->y() + window->height() + SystemCore::Scaled(20));
}

SCENE(styles) {
  Hollowmere::StartLook();
  root.addChild(Make<platform::Quad>(4000, 4000, 0xB7DDE8));
  const Ref<Sprite> page = Add(root, Make<Sprite>());
  const Ref<TabBar> tabs = Add(root, Make<TabBar>(), {8, 2, 480, 54});
  tabs->SetHelperId("styles-tabs");
  tabs->SetCustomTabName(HMTheme::TAB_PINK);
  tabs->SetDataProvider(
      Make<ListCollection>(std::vector<std::string>{"Buttons", "Others", "Texts", "Windows"}));
  tabs->Keep(tabs->OnChange.add([page](TabBar& bar) {
    page->removeChildren(true);
    PopUpManager::CloseAllPopups();
    Sheet sheet(*page);
    constexpr void (*show[])(Sheet&) = {ShowButtons, ShowOthers, ShowTexts, ShowWindows};
    show[bar.SelectedIndex()](sheet);
  }));
}
