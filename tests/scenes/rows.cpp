// The toolkit's own rows and bars: a column and a strip with fixed bars, bars that are a thumb alone, a list
// that is switched off, and a title with items at its ends.
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/Words.h"
#include "ui/layout/StackLayout.h"
#include "ui/list/DefaultListItemRenderer.h"

using namespace ui;

struct Food : Object {
  Food(std::string name, uint32_t rgb) : caption(std::move(name)), colour(rgb) {}
  const std::string caption;
  const uint32_t colour;
};

static Ref<ListCollection> Foods() {
  constexpr const char* names[] = {"Морковь", "Kale", "Μέλι", "Piña", "Hay", "Рыба", "Nuts"};
  std::vector<Ref<Food>> foods;
  for (uint32_t i = 0; i < 21; ++i)
    foods.push_back(Make<Food>(names[i % 7] + (" " + std::to_string(i + 1)), 0x5AA9E6 + i * 0x70503));
  return Make<ListCollection>(foods);
}

// Rows as the toolkit makes them, told what an item's text and pictures are.
static Factory Row() {
  return {typeid(DefaultListItemRenderer), [] {
            const Ref<DefaultListItemRenderer> row = Make<DefaultListItemRenderer>();
            row->LabelSource.function = [](const Var& item) { return As<Food>(item)->caption; };
            row->IconSource.function = [](const Var& item) {
              return Var(PlainTheme::Picture(PlainTheme::Sign::EGG, As<Food>(item)->colour));
            };
            row->AccessorySource.function = [](const Var&) { return Var("›"); };
            return Ref<Object>(row);
          }};
}

static Ref<List> AddList(Sprite& root, const std::string& id, const At& at) {
  const Ref<List> list = Add(root, Make<List>(), at);
  list->SetHelperId(id);
  list->SetItemRendererType(Row());
  list->SetDataProvider(Foods());
  list->ScrollerProperties()->Set(&Scroller::SetInteractionMode, "mouse");
  list->ScrollerProperties()->Set(&Scroller::SetScrollBarDisplayMode, "fixed");
  return list;
}

SCENE(rows) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));

  const Ref<ScreenHeader> header = Add(root, Make<ScreenHeader>(), {20, 12, 760});
  header->SetBackgroundSkin(Make<NineSliceImage>(PlainTheme::Panel(0xF4F1E4)));
  header->SetTitle("Кладовая · Pantry");
  header->SetLeftItems({Make<Button>("Back"), PlainTheme::Picture(PlainTheme::Sign::EGG, 0xC9821A)});
  header->SetRightItems({Make<Button>("", "close")});
  header->SetGap(8);

  AddList(root, "column", {20, 70, 240, 300});
  AddList(root, "asleep", {280, 70, 240, 300})->SetIsEnabled(false);

  const Ref<List> thumbs = AddList(root, "thumbs", {540, 70, 240, 300});
  thumbs->ScrollerProperties()->Set(&Scroller::SetScrollBarFactory, [](Axis axis) {
    const Ref<SimpleScrollBar> bar = Make<SimpleScrollBar>(axis);
    bar->ThumbProperties()->Set(&Button::SetSkin, Look::DEFAULT,
                                Make<NineSliceImage>(PlainTheme::Panel(0xFFC145, 4)));
    bar->ThumbProperties()->Set(&Button::SetMinWidth, 10);
    return bar;
  });

  const Ref<HorizontalLayout> strip = Make<HorizontalLayout>();
  strip->SetGap(4);
  AddList(root, "strip", {20, 400, 760, 60})->SetLayout(strip);
}
