#include "iso/IsoEngine.h"

#include <gtest/gtest.h>

#include "iso/IsoDisplay.h"
#include "iso/IsoSpriteAddon.h"
#include "iso/Point3Input.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "platform/display/Quad.h"
#include "platform/native/NativeStage.h"
#include "platform/sdl/Host.h"

using namespace iso;
using platform::Display, platform::Painter, platform::Quad, platform::Runtime, platform::Touches;

struct IsoEngineTest : testing::Test {
  IsoEngineTest() {
    Display::Current().start({0, 0, 800, 600}, [this] { return engine; });
    Runtime::Current().advance(20);
    engine->AddLayer(layer);
  }
  static Touches& Finger() { return *Display::Current().touches(); }

  platform::Host host{{.width = 800, .height = 600, .isOffscreen = true}};
  const Ref<IsoEngine> engine = Make<IsoEngine>();
  const Ref<GridDisplay> layer = Make<GridDisplay>(60, 60, 32, 32);
};

class Flag : public IsoSpriteAddon {
 public:
  void Construct() override {
    IsoSpriteAddon::Construct();
    addChild(Make<Quad>(20, 20, 0xFF0000));
  }
  void render(Painter& painter) override {
    ++timesDrawn;
    IsoSpriteAddon::render(painter);
  }
  int timesDrawn = 0;
};

TEST_F(IsoEngineTest, ADragMovesTheCameraAndATapDoesNot) {
  engine->MoveCamera(250, -40);
  EXPECT_EQ(-250, layer->x());
  EXPECT_EQ(40, layer->y());
  engine->SetCurrentZoom(0.5);
  Finger().press(0, {100, 100});
  Finger().move(0, {97, 100});
  EXPECT_EQ(6, engine->CameraDragDistance());
  EXPECT_FALSE(engine->IsDraggingCamera());
  Finger().move(0, {96.5, 100});
  EXPECT_TRUE(engine->IsDraggingCamera());
  Finger().move(0, {40, 100});
  EXPECT_EQ(250 + 120, engine->CameraX());
  Finger().release(0, {40, 100});
  EXPECT_FALSE(engine->IsDraggingCamera());
  Finger().move(0, {300, 100});
  EXPECT_EQ(250 + 120, engine->CameraX());
}

TEST_F(IsoEngineTest, APictureCanBeLimitedOnTheStage) {
  const Ref<IsoDisplay> picture = Make<IsoDisplay>("");
  picture->setTexture(Make<platform::Texture>(platform::Bitmap(100, 100, 0xFFFF0000)));
  layer->addChild(picture);
  picture->SetScreenPt({300, 200});
  engine->SetCurrentZoom(2);
  picture->SetClipRect(Rect{310, 0, 20, 600});
  const Ref<platform::Bitmap> shown = Display::Current().picture();
  std::string edges;
  for (int x = 1; x < 800; ++x)
    if (shown->pixel(x, 210) != shown->pixel(x - 1, 210)) edges += std::to_string(x) + " ";
  EXPECT_EQ("310 330 ", edges);
}

TEST_F(IsoEngineTest, ZoomingKeepsTheMiddle) {
  engine->MoveCamera(300, 200);
  const Point middle{400, 300};
  const Point3 seen = layer->ScreenToLayer(middle);
  for (const auto& [asked, got] : {std::pair{7., 5.}, {0.05, 0.1}, {1.3, 1.3}}) {
    engine->SetCurrentZoom(asked);
    EXPECT_EQ(got, engine->CurrentZoom());
    EXPECT_NEAR(middle.x, layer->LayerToScreen(seen).x, 1e-6);
    EXPECT_NEAR(middle.y, layer->LayerToScreen(seen).y, 1e-6);
  }
  Display::Current().stage()->resize(600, 400);
  EXPECT_NEAR(300, layer->LayerToScreen(seen).x, 1e-6);
}

TEST_F(IsoEngineTest, OnlyWhatIsSeenIsDrawnAndOnlyWhenSomethingChanged) {
  const Ref<Flag> near = Make<Flag>(), far = Make<Flag>();
  layer->addChild(near);
  layer->addChild(far);
  near->SetIsoPt({10, 10});
  far->SetIsoPt({50, 50});
  engine->MoveCamera(near->x(), near->y());
  Display::Current().draw();
  EXPECT_EQ(1, near->timesDrawn);
  EXPECT_EQ(0, far->timesDrawn);
  EXPECT_FALSE(Display::Current().draw());
  engine->MoveCamera(far->x(), far->y());
  EXPECT_TRUE(Display::Current().draw());
  EXPECT_EQ(1, near->timesDrawn);
  EXPECT_EQ(1, far->timesDrawn);
  EXPECT_EQ(0xFFFF0000, Display::Current().picture()->pixel(410, 310));
}

TEST_F(IsoEngineTest, TheBackgroundLiesUnderTheLayersAndGoesWithTheCamera) {
  const Ref<Quad> sky = Make<Quad>(900, 700, 0x0000FF), night = Make<Quad>(900, 700, 0);
  engine->MoveCamera(250.7, -40);
  engine->SetBackground(sky, 10, 20);
  EXPECT_EQ((Point{-250 + 10 - 48, 40 + 20 + 24}), (Point{sky->x(), sky->y()}));
  engine->MoveCamera(0, 0);
  EXPECT_EQ((Point{10 - 48, 20 + 24}), (Point{sky->x(), sky->y()}));
  EXPECT_EQ(0, layer->parent()->indexOf(*sky));
  engine->SetBackground(night);
  EXPECT_FALSE(sky->parent());
  engine->SetBackground(nullptr);
  EXPECT_FALSE(night->parent());
}

TEST_F(IsoEngineTest, FindsAndRemovesLayers) {
  layer->setName("ground");
  EXPECT_TRUE(engine->GetLayerByName("ground") == layer);
  engine->RemoveLayer(engine->Layers().front());
  EXPECT_FALSE(engine->GetLayerByName("ground"));
  EXPECT_FALSE(layer->parent());
}

TEST_F(IsoEngineTest, KeysAndEdgesMoveAPlace) {
  const Ref<Point3Input> place = Make<Point3Input>(Display::Current().stage(), Point3{5, 5, 1});
  const auto state = [&] {
    place->Update();
    return std::vector{place->x, place->y, place->z};
  };
  Finger().move(0, {790, 10});
  EXPECT_EQ((std::vector{9., 1., 1.}), state());
  platform::NativeStage::Current()->keyDown('Z');
  Finger().move(0, {400, 300});
  EXPECT_EQ((std::vector{9., 1., 0.95}), state());
  platform::NativeStage::Current()->keyUp('Z');
  Finger().move(0, {5, 300});
  EXPECT_EQ((std::vector{5., 1., 0.95}), state());
  platform::NativeStage::Current()->onPointerLeave.dispatch();
  EXPECT_EQ((std::vector{5., 1., 0.95}), state());
}
