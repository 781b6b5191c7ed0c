// The toolkit's own rows and bars: a column and a strip with fixed bars, bars that are a thumb alone, a list
// that is switched off, and a title with items at its ends.
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/Words.h"
#include "ui/layout/StackLayout.h"

using namespace ui;

// With the members that default rows look for.
static Ref<ListCollection> Foods() {
  constexpr const char* names[] = {"Морковь", "Kale", "Μέλι", "Piña", "Hay", "Рыба", "Nuts"};
  const Ref<Texture> egg = PlainTheme::Picture(PlainTheme::Sign::EGG)->texture();
  Vars foods;
  for (int i = 1; i <= 21; ++i)
    foods.push_back(std::make_shared<Bag>(Bag{{"Caption", names[i % 7] + (" " + std::to_string(i))},
                                              {"IconTexture", Ref<Object>(egg)},
                                              {"AccessoryLabel", "›"}}));
  return Make<ListCollection>(foods);
}

static Ref<List> AddList(Sprite& root, const std::string& id, const At& at) {
  const Ref<List> list = Add(root, Make<List>(), at);
  list->SetHelperId(id);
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
  strip->SetHasVariableItemDimensions(true);
  AddList(root, "strip", {20, 400, 760, 60})->SetLayout(strip);
}
