#include <gtest/gtest.h>

#include "platform/display/Quad.h"
#include "ui/layout/StackLayout.h"
#include "ui/layout/TiledLayout.h"

using namespace ui;
using platform::Quad;

using Sizes = std::vector<PerAxis<double>>;

static std::vector<LayoutItem> Items(const Sizes& sizes, int first = 0) {
  std::vector<LayoutItem> items;
  for (const PerAxis<double>& size : sizes)
    items.push_back({first++, Make<Quad>(size.horizontal, size.vertical)});
  return items;
}

// "x,y x,y …"
static std::string Places(const std::vector<LayoutItem>& items) {
  std::string all;
  for (const LayoutItem& item : items)
    all += (all.empty() ? "" : " ") + NumberText(item.object->x()) + "," + NumberText(item.object->y());
  return all;
}
static ViewPortBounds Fixed(double width, double height) { return {{width}, {height}}; }
static std::string Size(const PerAxis<double>& size) {
  return NumberText(size.horizontal) + "x" + NumberText(size.vertical);
}

TEST(StackLayout, ItemsStandInOneLineAlignedAsABlock) {
  const Sizes sizes = {{60, 20}, {100, 30}, {80, 40}};
  struct Case {
    const char* says;
    Literal horizontal, vertical;
    ViewPortBounds bounds;
    const char *places, *content, *viewPort;
  };
  const Case cases[] = {
      {"as large as its items", "left", "top", {}, "5,5 5,35 5,75", "110x120", "110x120"},
      {"centred in a larger view", "center", "middle", Fixed(210, 200), "75,45 55,75 65,115", "110x120",
       "210x200"},
      {"at the far end", "right", "bottom", Fixed(210, 200), "145,85 105,115 125,155", "110x120", "210x200"},
      {"longer than its view: from the start", "left", "middle", Fixed(110, 50), "5,5 5,35 5,75", "110x120",
       "110x50"},
      {"limits hold where nothing is fixed",
       "left",
       "top",
       {{NAN, 150}, {NAN, 0, 90}},
       "5,5 5,35 5,75",
       "110x120",
       "150x90"},
  };
  for (const Case& c : cases) {
    const Ref<VerticalLayout> layout = Make<VerticalLayout>();
    layout->SetUseVirtualLayout(false);
    layout->SetPadding(5);
    layout->SetHorizontalAlign(c.horizontal);
    layout->SetVerticalAlign(c.vertical);
    const std::vector<LayoutItem> items = Items(sizes);
    const LayoutBoundsResult result = layout->Layout(items, 3, c.bounds);
    EXPECT_EQ(c.places, Places(items)) << c.says;
    EXPECT_EQ(c.content, Size(result.content)) << c.says;
    EXPECT_EQ(c.viewPort, Size(result.viewPort)) << c.says;
  }
}

TEST(StackLayout, ARowIsAColumnOnItsSide) {
  const Ref<HorizontalLayout> layout = Make<HorizontalLayout>();
  layout->SetUseVirtualLayout(false);
  layout->SetGap(20);
  const std::vector<LayoutItem> items = Items({{200, 60}, {200, 60}});
  layout->Layout(items, 2, Fixed(600, 100));
  EXPECT_EQ("90,20 310,20", Places(items));
}

TEST(StackLayout, MissingItemsKeepTheirRoom) {
  const Ref<VerticalLayout> layout = Make<VerticalLayout>();
  layout->SetTypicalItemWidth(80);
  layout->SetTypicalItemHeight(50);
  layout->SetHorizontalAlign("justify");
  const std::vector<LayoutItem> items = Items({{80, 50}, {80, 50}}, 100);
  const LayoutBoundsResult result = layout->Layout(items, 1000, Fixed(300, 200));
  EXPECT_EQ("0,6000 0,6060", Places(items));
  EXPECT_EQ(300, items[0].object->width());
  EXPECT_EQ("80x59990", Size(result.content));
}

TEST(StackLayout, AsManyItemsAreRenderedAtEveryPosition) {
  const Ref<VerticalLayout> layout = Make<VerticalLayout>();
  layout->SetTypicalItemHeight(50);
  const auto visible = [&](double scroll, int count) {
    return layout->GetVisibleIndicesAtScrollPosition({0, scroll}, {100, 200}, count);
  };
  EXPECT_EQ((IndexRange{2, 7}), visible(130, 100));
  EXPECT_EQ((IndexRange{0, 5}), visible(-70, 100));
  EXPECT_EQ((IndexRange{95, 100}), visible(5900, 100));
  EXPECT_EQ((IndexRange{0, 2}), visible(0, 2));
  EXPECT_EQ((IndexRange{0, 0}), visible(0, 0));
  EXPECT_EQ(225, layout->GetScrollPositionForItemIndexAndBounds(5, {100, 200}).vertical);
}

TEST(StackLayout, ItemsOfDifferentSizesAreRemembered) {
  const Ref<VerticalLayout> layout = Make<VerticalLayout>();
  layout->SetHasVariableItemDimensions(true);
  layout->SetGap(0);
  layout->SetTypicalItemHeight(40);
  int changes = 0;
  const Connection listening = layout->OnLayoutChange.add([&] { ++changes; });
  std::vector<LayoutItem> items = Items({{10, 30}, {10, 40}, {10, 50}});
  items.erase(items.begin() + 1);
  EXPECT_EQ(120, layout->Layout(items, 3).content.vertical);
  EXPECT_EQ(1, changes);
  EXPECT_EQ((IndexRange{1, 3}), layout->GetVisibleIndicesAtScrollPosition({0, 35}, {10, 50}, 3));
  EXPECT_EQ((IndexRange{0, 1}), layout->GetVisibleIndicesAtScrollPosition({0, 0}, {10, 30}, 3));
  EXPECT_EQ(45, layout->GetScrollPositionForItemIndexAndBounds(2, {10, 100}).vertical);

  Stretch(*items[0].object, Axis::VERTICAL, 60);
  EXPECT_EQ(120, layout->MeasureViewPort(3).vertical);
  layout->Layout(items, 3);
  EXPECT_EQ(150, layout->MeasureViewPort(3).vertical);
}

// Each case holds for rows, and for columns with all places on their side.
template <class Layout>
static Ref<Layout> Tiles(bool areRows) {
  const Ref<Layout> layout = Make<Layout>();
  layout->SetUseSquareTiles(false);
  layout->SetHorizontalAlign("left");
  layout->SetTileHorizontalAlign("left");
  layout->SetTileVerticalAlign("top");
  layout->SetTypicalItemWidth(areRows ? 90 : 100);
  layout->SetTypicalItemHeight(areRows ? 100 : 90);
  layout->SetPadding(5);
  layout->SetGap(10);
  return layout;
}

template <class Layout>
static void CheckTiles(bool areRows) {
  const auto turned = [&](double along, double across) {
    return areRows ? PerAxis<double>{along, across} : PerAxis<double>{across, along};
  };
  const auto bounds = [&](double along, double across) {
    const PerAxis<double> view = turned(along, across);
    return Fixed(view.horizontal, view.vertical);
  };
  const auto places = [&](Layout& layout, int count, const ViewPortBounds& view) {
    const std::vector<LayoutItem> items = Items(Sizes(size_t(count), turned(90, 100)));
    layout.Layout(items, count, view);
    std::string all;
    for (const LayoutItem& item : items) {
      const PerAxis<double> at = turned(item.object->x(), item.object->y());
      all += NumberText(at.horizontal) + "," + NumberText(at.vertical) + " ";
    }
    return all;
  };
  const Ref<Layout> layout = Tiles<Layout>(areRows);
  EXPECT_EQ("5,5 105,5 205,5 305,5 5,115 ", places(*layout, 5, bounds(400, 330)));
  EXPECT_EQ("5,5 105,5 205,5 5,115 ", places(*layout, 4, bounds(399, 330)));
  EXPECT_EQ("5,5 5,115 ", places(*layout, 2, bounds(60, 330)));  // narrower than a tile

  EXPECT_EQ(turned(400, 330), layout->Layout({}, 10, bounds(400, 200)).content);
  EXPECT_EQ(turned(400, 110), layout->Layout({}, 0, bounds(400, 200)).content);

  const auto visible = [&](double scroll, int count) {
    return layout->GetVisibleIndicesAtScrollPosition(turned(0, scroll), turned(400, 330), count);
  };
  EXPECT_EQ((IndexRange{0, 16}), visible(0, 1000));
  EXPECT_EQ((IndexRange{4, 20}), visible(150, 1000));
  EXPECT_EQ((IndexRange{984, 1000}), visible(100000, 1000));
  EXPECT_EQ(turned(0, 5 + 5 * 110 - 115),
            layout->GetScrollPositionForItemIndexAndBounds(20, turned(400, 330)));

  // Pages of 3 × 2 side by side.
  layout->SetPaging(areRows ? Axis::HORIZONTAL : Axis::VERTICAL);
  EXPECT_EQ("5,5 105,5 205,5 5,115 105,115 205,115 305,5 405,5 ", places(*layout, 8, bounds(300, 220)));
  EXPECT_EQ(turned(600, 220), layout->Layout({}, 8, bounds(300, 220)).content);
  const auto onPages = [&](double scroll) {
    return layout->GetVisibleIndicesAtScrollPosition(turned(scroll, 0), turned(300, 220), 8);
  };
  EXPECT_EQ((IndexRange{0, 6}), onPages(0));
  EXPECT_EQ((IndexRange{0, 8}), onPages(10));
  EXPECT_EQ((IndexRange{6, 8}), onPages(300));
  EXPECT_EQ(turned(300, 0), layout->GetScrollPositionForItemIndexAndBounds(7, turned(300, 220)));
}

TEST(TiledLayout, RowsFollowEachOtherDownward) { CheckTiles<TiledRowsLayout>(true); }
TEST(TiledLayout, ColumnsFollowEachOtherToTheRight) { CheckTiles<TiledColumnsLayout>(false); }

TEST(TiledLayout, AnItemStandsInItsTileAndTheTilesInTheView) {
  struct Case {
    Literal horizontal, vertical;
    const char* place;
  };
  for (const Case& c : {Case{"left", "top", "30,0"},
                        {"center", "middle", "45,15"},
                        {"right", "bottom", "60,30"},
                        {"justify", "justify", "30,0"}}) {
    const Ref<TiledRowsLayout> layout = Make<TiledRowsLayout>();
    layout->SetTypicalItemWidth(60);
    layout->SetTypicalItemHeight(70);  // square tiles are as large as the larger
    layout->SetTileHorizontalAlign(c.horizontal);
    layout->SetTileVerticalAlign(c.vertical);
    const std::vector<LayoutItem> items = Items({{40, 40}});
    layout->Layout(items, 1, Fixed(130, 70));
    EXPECT_EQ(c.place, Places(items)) << c.horizontal;
    EXPECT_EQ(c.horizontal == "justify" ? 70 : 40, items[0].object->width());
  }
}
