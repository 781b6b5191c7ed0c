#include "iso/GridDisplay.h"

#include <gtest/gtest.h>

#include <random>

#include "iso/IsoDisplay.h"
#include "iso/IsoSpriteAddon.h"
#include "platform/display/Quad.h"
#include "platform/display/Stage.h"
#include "platform/display/Touches.h"

using namespace iso;
using platform::Quad, platform::Stage, platform::Touches;

constexpr int kCell = 32;

// As large as its ground, whose lower tip is the middle of its lower edge.
class Box : public IsoSpriteAddon {
 public:
  explicit Box(std::string n, int size = 1) : name(std::move(n)), fSize(size) {}
  void Construct() override {
    IsoSpriteAddon::Construct();
    addChild(Make<Quad>(2 * fSize * kCell, fSize * kCell));
    SetIsoSize(fSize, fSize);
    SetOffset({double(kCell - fSize * kCell), double(-fSize * kCell)});
  }
  const std::string name;

 private:
  const int fSize;
};

struct GridDisplayTest : testing::Test {
  GridDisplayTest() { stage->addChild(layer); }
  Ref<Box> Add(const std::string& name, const Cell& cell, int size = 1) {
    const Ref<Box> box = Make<Box>(name, size);
    layer->addChild(box);
    box->SetIsoPt(cell);
    return box;
  }
  std::string Order() {
    std::string all;
    for (const Ref<DisplayObject>& child : layer->InDrawingOrder()) all += As<Box>(child)->name;
    return all;
  }

  const Ref<Stage> stage = Make<Stage>(800, 600);
  const Ref<GridDisplay> layer = Make<GridDisplay>(60, 60, kCell, kCell);
};

TEST_F(GridDisplayTest, CellsHaveTheirPlacesInThePicture) {
  struct Case {
    Cell cell;
    Point offset, shown;
  };
  for (const Case& c : {Case{{0, 0}, {}, {-32, 32}}, Case{{1, 0}, {}, {0, 48}}, Case{{0, 1}, {}, {-64, 48}},
                        Case{{1, 1}, {5, -10}, {-26, 54}}}) {
    const Ref<Box> box = Make<Box>("");
    box->SetOffset(c.offset);
    layer->addChild(box);
    box->SetIsoPt(c.cell);
    EXPECT_EQ(c.shown, (Point{box->x(), box->y()}));
    EXPECT_EQ(c.cell, box->IsoPt());
  }
  layer->MoveTo(400.7, -20);
  const Ref<Box> box = Add("", {7, 3});
  box->SetScreenPt(box->ScreenPt());
  EXPECT_NEAR(7 * kCell, box->Pt().x, 1e-9);
  EXPECT_NEAR(3 * kCell, box->Pt().y, 1e-9);
}

// Whatever comes, goes and moves: of two boxes, the one behind is drawn first.
TEST_F(GridDisplayTest, NobodyStandsInFrontOfWhoIsNearer) {
  std::mt19937 random(7);
  const auto upTo = [&](int end) { return int(random() % uint32_t(end)); };
  std::vector<Ref<Box>> boxes;
  bool isTaken[60][60] = {};
  const auto take = [&](const Cell& cell, int size, bool value) {
    for (int x = 0; x < size; ++x)
      for (int y = 0; y < size; ++y) isTaken[cell.x - x][cell.y - y] = value;
  };
  const auto findPlace = [&](int size) {
    for (;;) {
      const Cell cell{size - 1 + upTo(61 - size), size - 1 + upTo(61 - size)};
      bool isFree = true;
      for (int x = 0; x < size; ++x)
        for (int y = 0; y < size; ++y) isFree = isFree && !isTaken[cell.x - x][cell.y - y];
      if (isFree) return cell;
    }
  };
  const auto isBehind = [](const Box& a, const Box& b) {
    const Cell p = a.IsoPt(), q = b.IsoPt();
    const int left = q.x - b.IsoWidth() + 1, top = q.y - b.IsoHeight() + 1;
    const bool meetX = p.x >= left && p.x - a.IsoWidth() < q.x,
               meetY = p.y >= top && p.y - a.IsoHeight() < q.y;
    return (p.x < left && meetY) || (p.y < top && meetX);
  };
  for (int round = 0; round < 60; ++round) {
    const int changes = round % 10 == 0 ? 60 : 1 + upTo(3);
    for (int i = 0; i < changes; ++i) {
      const int what = boxes.size() < 50 ? 0 : upTo(4);
      const int size = 1 + upTo(4);
      if (what == 0) {
        const Cell cell = findPlace(size);
        boxes.push_back(Add("", cell, size));
        take(cell, size, true);
        continue;
      }
      const size_t at = size_t(upTo(int(boxes.size())));
      const Ref<Box> box = boxes[at];
      take(box->IsoPt(), box->IsoWidth(), false);
      if (what == 1) {
        box->dispose();
        boxes.erase(boxes.begin() + long(at));
        continue;
      }
      box->SetIsoPt(findPlace(box->IsoWidth()));
      take(box->IsoPt(), box->IsoWidth(), true);
    }
    const std::vector<Ref<DisplayObject>> drawn = layer->InDrawingOrder();
    ASSERT_EQ(boxes.size(), drawn.size());
    for (size_t i = 0; i < drawn.size(); ++i)
      for (size_t later = i + 1; later < drawn.size(); ++later)
        ASSERT_FALSE(isBehind(*As<Box>(drawn[later]), *As<Box>(drawn[i]))) << "round " << round;
  }
}

TEST_F(GridDisplayTest, WhatAnEntityCarriesStandsByIt) {
  const Ref<Box> home = Make<Box>("H", 3);
  const auto carry = [&](const char* name, IIsoDisplay::Sort policy, int order = 0, double down = 0) {
    const Ref<Box> carried = Make<Box>(name);
    carried->SetSort(policy, order);
    carried->SetOffset({0, down});
    home->AddComponent(carried);
    return carried;
  };
  carry("f", IIsoDisplay::Sort::FRONT, 1);
  carry("e", IIsoDisplay::Sort::FRONT);
  carry("d", IIsoDisplay::Sort::FRONT, 0, -8);
  carry("b", IIsoDisplay::Sort::BACK, 1);
  carry("a", IIsoDisplay::Sort::BACK);
  const Ref<Box> free = carry("n", IIsoDisplay::Sort::NORMAL, 0, 500);
  EXPECT_EQ("", Order());
  Add("1", {9, 9});
  Add("2", {14, 14});
  layer->addChild(home);
  home->SetIsoPt({12, 12});
  EXPECT_EQ("1abHfde2n", Order());
  home->SetIsoPt({17, 17});
  EXPECT_EQ("12abHfden", Order());
  EXPECT_EQ(home->Pt(), free->Pt());
  home->RemoveComponent(free);
  EXPECT_EQ("12abHfde", Order());
  home->removeFromParent();
  EXPECT_EQ("12", Order());
  layer->addChild(home);
  EXPECT_EQ("12abHfde", Order());
  home->dispose();
  EXPECT_EQ("12", Order());
}

TEST_F(GridDisplayTest, EntitiesAreFoundByTheirNames) {
  const Ref<IsoDisplay> roof = Make<IsoDisplay>("hut", "roof");
  layer->addChild(roof);
  EXPECT_EQ(roof.get(), layer->GetByName("hut_roof").get());
  const Ref<Box> first = Add("", {1, 1}), second = Add("", {0, 0});
  first->setName("box");
  second->setName("box");
  EXPECT_EQ(second.get(), layer->GetByName("box").get());
  second->Remove();
  EXPECT_EQ(first.get(), layer->GetByName("box").get());
  EXPECT_FALSE(layer->GetByName("hut"));
}

TEST_F(GridDisplayTest, TheNearestThatListensIsTouched) {
  layer->MoveTo(400, 0);
  const Ref<Box> back = Add("b", {5, 5}, 3), front = Add("f", {6, 6}, 3);
  std::string heard;
  for (const Ref<Box>& box : {back, front}) {
    box->SetIsInteractive(true);
    const auto write = [&heard, name = box->name](const char* what) {
      return [&heard, name, what] { heard += name + what; };
    };
    box->Keep(box->OnRollOver.add(write("+")));
    box->Keep(box->OnRollOut.add(write("-")));
    box->Keep(box->OnPress.add(write("!")));
    box->Keep(box->OnRelease.add(write(".")));
  }
  Touches touches(stage);
  const Point at{front->ScreenPt().x + kCell, front->ScreenPt().y - 2.5 * kCell};
  touches.move(0, at);
  touches.move(0, {at.x + 1, at.y});
  touches.press(0, at);
  touches.release(0, at);
  EXPECT_EQ("f+f!f.", std::exchange(heard, ""));
  front->SetIsInteractive(false);
  touches.move(0, {at.x + 2, at.y});
  EXPECT_EQ("f-b+", std::exchange(heard, ""));
}
