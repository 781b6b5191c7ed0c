#include "iso/IsoEngine.h"

#include <gtest/gtest.h>

#include "iso/IsoSpriteAddon.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "platform/display/Quad.h"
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
