// Lists in every layout: a column for fingers, tiles with bars for a mouse, a strip, and pages that snap.
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/layout/StackLayout.h"
#include "ui/layout/TiledLayout.h"
#include "ui/list/List.h"
#include "ui/text/Label.h"

using namespace ui;

class Tile : public GenericItemRenderer {
 public:
  explicit Tile(double width, double height) : fWidth(width), fHeight(height) {}

 protected:
  void Initialize() override {
    SetSize(fWidth, fHeight);
    SetSkin(Look::DEFAULT, Make<NineSliceImage>(PlainTheme::Panel(0x5AA9E6)));
    SetSkin(Look::DOWN, Make<NineSliceImage>(PlainTheme::Panel(0xB388EB)));
    SetSkin(Look::DEFAULT_SELECTED, Make<NineSliceImage>(PlainTheme::Panel(0xFF6B5E)));
    SetHelperId("tile");
  }
  void RenderItem() override {
    const int number = ToInt32(ToNumber(fData));
    constexpr const char* names[] = {"Egg", "Гнездо", "Φωλιά", "Huevo"};
    SetCaption(NumberText(number) + " " + names[number % 4]);
  }

 private:
  double fWidth, fHeight;
};

static Ref<List> AddList(Sprite& root, const std::string& id, const Rect& place, const Ref<ILayout>& layout,
                         int count, const PerAxis<double>& tile) {
  std::vector<int> numbers;
  for (int i = 1; i <= count; ++i) numbers.push_back(i);
  const Ref<List> list = Make<List>();
  list->SetHelperId(id);
  list->SetLayout(layout);
  list->SetItemRendererType({typeid(Tile), [tile] { return Make<Tile>(tile.horizontal, tile.vertical); }});
  list->SetDataProvider(Make<ListCollection>(numbers));
  list->SetPadding(6);
  list->setX(place.x);
  list->setY(place.y);
  list->SetSize(place.width, place.height);
  root.addChild(list);
  return list;
}

template <class Layout>
static Ref<Layout> Tiles() {
  const Ref<Layout> layout = Make<Layout>();
  layout->SetUseSquareTiles(false);
  layout->SetGap(4);
  layout->SetHorizontalAlign(Align::LEFT);
  return layout;
}

SCENE(lists) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));

  const Ref<VerticalLayout> column = Make<VerticalLayout>();
  column->SetGap(2);
  column->SetHorizontalAlign(Align::JUSTIFY);
  column->SetVerticalAlign(Align::TOP);
  AddList(root, "column", {16, 16, 240, 380}, column, 10000, {100, 40});

  const Ref<List> tiles =
      AddList(root, "tiles", {272, 16, 512, 380}, Tiles<TiledRowsLayout>(), 300, {118, 60});
  tiles->ScrollerProperties()->Set(&Scroller::SetInteractionMode, "mouse");
  tiles->ScrollerProperties()->Set(&Scroller::SetScrollBarDisplayMode, "fixed");

  AddList(root, "strip", {16, 412, 512, 76}, Tiles<TiledColumnsLayout>(), 60, {118, 64})->AutoResetSelected =
      true;

  const Ref<TiledRowsLayout> pages = Tiles<TiledRowsLayout>();
  pages->SetPaging(Axis::HORIZONTAL);
  AddList(root, "pages", {544, 412, 240, 172}, pages, 40, {110, 50})
      ->ScrollerProperties()
      ->Set("SnapToPages", true);

  const Ref<Label> chosen = Make<Label>("nothing chosen");
  chosen->SetHelperId("chosen");
  chosen->setX(16);
  chosen->setY(510);
  root.addChild(chosen);
  for (const Ref<DisplayObject>& child : root.children()) {
    const auto list = As<List>(child);
    if (!list) continue;
    list->Keep(list->OnChange.add([id = list->HelperId(), chosen = chosen.get()](List& l) {
      chosen->SetText(id + ": " + ToText(l.SelectedItem()));
    }));
  }
}
