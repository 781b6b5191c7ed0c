// The arrow and the spotlight, with a stage, a button and a player who presses it.
#include "assets/AssetManager.h"
#include "platform/Input.h"
#include "platform/Runtime.h"
#include "platform/data/Bitmap.h"
#include "platform/display/Display.h"
#include "platform/sdl/Host.h"
#include "tests/assets/Pictures.h"
#include "ui/pointer/BlackHole.h"
#include "ui/pointer/DynamicIndicator.h"
#include "ui/popup/Popup.h"
#include "ui/popup/Screen.h"

using namespace ui;
using assets::AssetManager, assets::Filled, platform::Bitmap;
using platform::Display, platform::Quad, platform::Runtime;

struct PointerTest : testing::Test {
  PointerTest() {
    Display::Current().start({0, 0, 400, 300}, [] { return Make<platform::Sprite>(); });
    Tick();
    stage = Display::Current().stage();
    AssetManager::RegisterLocalAtlas("ui", Filled(88, 78),
                                     *platform::Xml::Parse("<a><sprite n='arrow' w='88' h='78'/></a>"));
    waiting->SetHelperId("button");  // in a closed screen
    button = Make<Quad>(40, 20);
    button->SetHelperId("button");
    button->setX(80);
    button->setY(15);
  }
  Ref<DynamicIndicator> MakeArrow() {
    DynamicIndicator::Initialize("ui", "arrow", 44, 78);
    const Ref<DynamicIndicator> arrow = DynamicIndicator::GetInstance();
    arrow->AddToStage();
    return arrow;
  }
  void Tick(int count = 1) { Runtime::Current().advance(count * 50 / 3 + 1); }
  void Click(double x, double y) {
    Display::Current().touches()->press(0, {x, y});
    Display::Current().touches()->release(0, {x, y});
  }
  static std::string Show(const Point& p) { return NumberText(p.x) + "," + NumberText(p.y); }

  platform::Host host{{.width = 400, .height = 300, .isOffscreen = true}};
  Ref<platform::Stage> stage;
  Ref<Quad> waiting = Make<Quad>(1, 1), button;
};

TEST_F(PointerTest, TheArrowFliesStraightTurnsAndBobs) {
  EXPECT_THROW(DynamicIndicator::GetInstance(), std::logic_error);
  const Ref<DynamicIndicator> arrow = MakeArrow();
  int arrivals = 0;
  arrow->OnReachTarget = [&] { ++arrivals; };
  arrow->SetTargetPoint({100, 25}, DynamicIndicator::ORIENTATION_UP);
  std::string way;
  for (int i = 0; i < 9; ++i) {
    arrow->advanceTime(0);
    way += Show({arrow->x(), arrow->y()}) + " ";
    EXPECT_NEAR(22.5 * (i + 1), arrow->rotation() * 180 / M_PI, 1e-9);
  }
  EXPECT_EQ("12,3 24,6 36,9 48,12 60,15 72,25 84,25 96,25 100,25 ", way);
  EXPECT_EQ(0, arrivals);
  std::string bob;
  for (int i = 0; i < 30; ++i) {
    arrow->advanceTime(0);
    if (i % 6 == 5) bob += NumberText(arrow->pivotY()) + " ";
  }
  EXPECT_EQ("96 108 90 78 96 ", bob);
  EXPECT_EQ(1, arrivals);
  EXPECT_DOUBLE_EQ(M_PI, arrow->rotation());
}

TEST_F(PointerTest, TheArrowFollowsItsTarget) {
  const Ref<DynamicIndicator> arrow = MakeArrow();
  int losses = 0;
  arrow->OnTargetLost = [&](auto&) { ++losses; };
  arrow->Speed = 5000;
  arrow->SetTargetHelperId("button");
  const auto where = [&] {
    Tick(2);
    return arrow->visible() ? Show({arrow->x(), arrow->y()}) : "hidden";
  };
  EXPECT_EQ("hidden", where());
  stage->addChild(button);
  EXPECT_EQ("100,25", where());
  EXPECT_EQ(1, stage->indexOf(*button)) << "the arrow is above it";
  button->setX(180);
  EXPECT_EQ("200,25", where());
  const Ref<Screen> window = Make<Screen>();
  stage->addChild(window);
  EXPECT_EQ("hidden", where()) << "under a window";
  window->dispose();
  EXPECT_EQ("200,25", where());
  button->removeFromParent();
  EXPECT_EQ("hidden", where());
  EXPECT_EQ(1, losses);
  stage->addChild(button);
  EXPECT_EQ("200,25", where());
  arrow->OverrideVisible();
  EXPECT_EQ("hidden", where());
  arrow->SetTarget(button, DynamicIndicator::ORIENTATION_CLOCKWISE_45);
  EXPECT_EQ("200,25", where());
  EXPECT_DOUBLE_EQ(M_PI / 4, arrow->rotation());
  arrow->ClearTarget();
  EXPECT_EQ("hidden", where());
}

TEST_F(PointerTest, TheArrowGoesWhenItsRuleSays) {
  stage->addChild(button);
  const struct {
    const char* says;
    std::function<void(DynamicIndicator&)> arm;
    std::function<void()> happens;
  } cases[] = {
      {"its target is pressed", [](auto& a) { a.RemoveOnClickAsync(); }, [&] { Click(100, 20); }},
      {"the stage is pressed", [](auto& a) { a.RemoveOnStageClick(); }, [&] { Click(300, 200); }},
      {"a popup opens", [](auto& a) { a.RemoveOnNewPopup(); }, [&] { stage->addChild(Make<Popup>()); }},
      {"its target goes", [](auto& a) { a.RemoveOnLostTarget(); }, [&] { button->removeFromParent(); }},
  };
  for (const auto& c : cases) {
    const Ref<DynamicIndicator> arrow = MakeArrow(), other = MakeArrow();
    for (const auto& a : {arrow, other}) a->SetTargetHelperId("button");
    c.arm(*arrow);
    Tick(40);
    EXPECT_TRUE(arrow->isOnStage()) << c.says;
    c.happens();
    Tick(2);
    EXPECT_TRUE(arrow->isDisposed() && !arrow->isOnStage()) << c.says;
    EXPECT_TRUE(other->isOnStage()) << c.says;
    other->dispose();
  }
}

TEST_F(PointerTest, TheSpotlightLetsThroughWhatItShows) {
  stage->addChild(button);
  const Ref<BlackHole> spotlight = Make<BlackHole>(0x000000, 0.5, 100, 100, 30);
  stage->addChild(spotlight);
  spotlight->SetHelperTarget("button", 0, 5);
  const auto touched = [&](double x, double y) {
    const Ref<DisplayObject> hit = stage->hitTest({x, y}, true);
    return hit == button ? "button" : hit == spotlight ? "spotlight" : "stage";
  };
  EXPECT_STREQ("button", touched(100, 30));
  EXPECT_STREQ("stage", touched(100, 50));
  EXPECT_STREQ("spotlight", touched(100, 61));
  EXPECT_STREQ("spotlight", touched(399, 299));
  Tick(2);
  const Ref<Bitmap> picture = Display::Current().picture();
  EXPECT_EQ(0xFFFFFFFF, picture->pixel(100, 45));
  EXPECT_NEAR(0x80, int(picture->pixel(300, 200) & 0xFF), 1);

  button->setX(180);
  Tick(30);
  EXPECT_EQ("200,30", Show(spotlight->HoleTarget()));
  stage->resize(2500, 500);
  EXPECT_STREQ("spotlight", touched(2499, 499));
  spotlight->dispose();
  EXPECT_STREQ("stage", touched(100, 61));
}
