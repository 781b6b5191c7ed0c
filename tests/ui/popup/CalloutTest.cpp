#include "ui/popup/Callout.h"

#include "platform/display/Quad.h"
#include "tests/ui/UITest.h"

using namespace ui;
using platform::Input, platform::Quad;

// Bubbles of 100 × 40 with arrows of 10 × 10, on a stage of 800 × 600.
struct CalloutTest : UITest {
  CalloutTest() {
    theme->SetInitializerForClass<Callout>([](Callout& callout) {
      callout.SetPadding(10);
      callout.SetBackgroundSkin(Make<Quad>(10, 10));
      for (int side = 0; side < 4; ++side) callout.SetArrowSkin(Callout::Side(side), Make<Quad>(10, 10));
    });
    root->addChild(origin);
  }
  Ref<Callout> Show(const std::string& direction = "any") {
    return Callout::Show(Make<Quad>(80, 20), origin, {.Direction = direction, .IsModal = false});
  }
  Ref<Quad> origin = Make<Quad>(20, 20);
};

TEST_F(CalloutTest, StandsBesideItsOriginAndInsideTheStage) {
  struct Case {
    const char* says;
    const char* direction;
    Point origin;
    Rect bounds;
    Callout::Side arrow;
    Point arrowAt;
  };
  using Side = Callout::Side;
  const Case cases[] = {
      {"above", "up", {400, 300}, {360, 250, 100, 50}, Side::BOTTOM, {45, 40}},
      {"below", "down", {400, 300}, {360, 320, 100, 50}, Side::TOP, {45, 0}},
      {"to the left", "left", {400, 300}, {290, 290, 110, 40}, Side::RIGHT, {100, 15}},
      {"to the right", "right", {400, 300}, {420, 290, 110, 40}, Side::LEFT, {0, 15}},
      {"at the edge its arrow still points", "up", {20, 300}, {0, 250, 100, 50}, Side::BOTTOM, {25, 40}},
      {"but not from the corner", "up", {0, 300}, {0, 250, 100, 50}, Side::BOTTOM, {10, 40}},
      {"above where there is room", "any", {400, 300}, {360, 250, 100, 50}, Side::BOTTOM, {45, 40}},
      {"else below", "any", {400, 10}, {360, 30, 100, 50}, Side::TOP, {45, 0}},
  };
  for (const auto& [says, direction, at, bounds, side, arrowAt] : cases) {
    origin->setX(at.x);
    origin->setY(at.y);
    const Ref<Callout> callout = Show(direction);
    Tick();
    EXPECT_EQ(bounds, callout->bounds()) << says;
    const Ref<DisplayObject> arrow = callout->ArrowSkin(side);
    EXPECT_TRUE(arrow->visible()) << says;
    EXPECT_EQ(arrowAt, (Point{arrow->x(), arrow->y()})) << says;
    callout->Close();
  }

  origin->setX(0);
  origin->setY(0);
  origin->setWidth(800);
  origin->setHeight(580);
  EXPECT_EQ(580, Show()->y());  // there is room nowhere, and the most of it is below

  Callout::StagePadding() = {.top = 100, .left = 30};
  origin->setWidth(20);
  origin->setHeight(20);
  origin->setY(120);
  const Ref<Callout> below = Show();  // since the margin takes the room above
  EXPECT_EQ((Point{30, 140}), (Point{below->x(), below->y()}));
}

TEST_F(CalloutTest, FollowsItsOriginAndGoesWithIt) {
  const Ref<Callout> callout = Show("up");
  callout->Offset = {0, -20};
  int told = 0;
  callout->Keep(callout->OnClose.add([&] {
    ++told;
    callout->Close();
  }));
  origin->setX(300);
  origin->setY(300);
  Tick();
  EXPECT_EQ((Point{260, 230}), (Point{callout->x(), callout->y()}));
  platform::Display::Current().stage()->resize(320, 600);
  Tick();
  EXPECT_EQ((Point{220, 230}), (Point{callout->x(), callout->y()}));
  origin->removeFromParent();
  Tick();
  EXPECT_TRUE(told == 1 && callout->isDisposed());
  EXPECT_THROW(Show(), std::invalid_argument);
}

TEST_F(CalloutTest, PointsAtItsOriginFromAnyLayer) {
  const Ref<Sprite> layer = Add<Sprite>();
  layer->setX(100);
  origin->setX(400);
  const Ref<Callout> callout =
      Callout::Show(Make<Quad>(80, 20), origin, {.Direction = "down", .Parent = layer});
  EXPECT_EQ((Rect{360, 20, 100, 50}), callout->getBounds(nullptr));
}

TEST_F(CalloutTest, ClosesWhenATapElsewhereEnds) {
  origin->setX(400);
  origin->setY(300);
  Ref<Callout> callout = Show("up");
  const auto press = [&](const Point& from, const Point& to) {
    Input::Current().pressPointer(from);
    Tick();
    EXPECT_FALSE(callout->isDisposed());
    Input::Current().releasePointer(to);
    Tick();
  };
  press({400, 260}, {10, 10});  // from the callout
  EXPECT_FALSE(callout->isDisposed());
  callout->IgnoreStageClicks = true;
  press({10, 10}, {10, 10});
  EXPECT_FALSE(callout->isDisposed());
  callout->IgnoreStageClicks = false;
  press({10, 10}, {10, 10});
  EXPECT_TRUE(callout->isDisposed());
}

TEST_F(CalloutTest, EscapeClosesOneAtATime) {
  const Ref<Callout> first = Show("down"), second = Show("right");
  for (const int left : {1, 0}) {
    Input::Current().pressKey(platform::Key::ESCAPE);
    Input::Current().releaseKey(platform::Key::ESCAPE);
    Tick();
    EXPECT_EQ(left, int(!first->isDisposed()) + int(!second->isDisposed()));
  }
}

TEST_F(CalloutTest, ARefusedOneIsHarmless) {
  PopUpManager::OnBeforeAdd() = [](DisplayObject&, const Var&) { return false; };
  EXPECT_FALSE(Show()->isOnStage());
}
