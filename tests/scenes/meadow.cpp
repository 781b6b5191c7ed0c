// Moving sprites, text and touch: balls bounce over a meadow, a tap paints one, a drag takes it along.
#include "tests/scenes/Scene.h"

#include "platform/Runtime.h"
#include "platform/data/Files.h"
#include "platform/display/Image.h"
#include "platform/display/Stage.h"
#include "platform/display/Touch.h"
#include "platform/text/TextLayout.h"

using namespace platform;

constexpr int kBallSize = 48;

static Ref<Texture> DrawBall() {
  Bitmap ball(kBallSize, kBallSize);
  for (int y = 0; y < kBallSize; ++y) {
    for (int x = 0; x < kBallSize; ++x) {
      const double dx = x + 0.5 - kBallSize / 2, dy = y + 0.5 - kBallSize / 2, r = std::hypot(dx, dy);
      const double edge = std::clamp(kBallSize / 2 - r, 0.0, 1.0);
      const double light = std::clamp(1.15 - std::hypot(dx + 8, dy + 9) / 38, 0.45, 1.0);
      ball.row(y)[x] = uint32_t(edge * 255) << 24 | uint32_t(light * 255) * 0x010101;
    }
  }
  return Make<Texture>(ball);
}

class Ball : public Image, public Animatable {
 public:
  Ball(const Ref<Texture>& texture, int number) : Image(texture), fNumber(number) {}

  void Construct() override {
    Image::Construct();
    constexpr uint32_t colours[] = {0xFF6B5E, 0xFFC145, 0x7BD389, 0x5AA9E6, 0xB388EB};
    setColour(colours[fNumber % 5]);
    setPivotX(kBallSize / 2);
    setPivotY(kBallSize / 2);
    setX(60 + fNumber * 97 % 680);
    setY(120 + fNumber * 53 % 380);
    fSpeed = {double(fNumber * 31 % 7 - 3) + 0.5, double(fNumber * 17 % 5 - 2) + 0.5};
    SetHelperId("ball-" + std::to_string(fNumber));
    Keep(onTouch.add([this](TouchEvent& event) { Follow(event); }));
    Keep(onAddedToStage.add([this] { Runtime::Current().frames().add(RefTo(this)); }));
  }

  void advanceTime(double) override {
    if (fIsHeld) return;
    const Ref<Stage> meadow = stage();
    if (!meadow) return;
    const auto step = [](double at, double& speed, double from, double to) {
      if ((at < from && speed < 0) || (at > to && speed > 0)) speed = -speed;
      return at + speed;
    };
    setX(step(x(), fSpeed.x, kBallSize / 2, meadow->width() - kBallSize / 2));
    setY(step(y(), fSpeed.y, 90, meadow->height() - kBallSize / 2));
    setRotation(rotation() + 0.02);
  }

 private:
  void Follow(TouchEvent& event) {
    const Touch* touch = event.touchOn(*this);
    fIsHeld = touch && touch->isDown();
    if (!touch) return;
    if (touch->phase == TouchPhase::BEGAN) setColour(0xFFFFFF);
    if (touch->phase != TouchPhase::MOVED) return;
    const Point at = touch->position(*parent());
    setX(at.x);
    setY(at.y);
  }

  int fNumber;
  Point fSpeed;
  bool fIsHeld = false;
};

static Ref<Image> DrawText(const std::string& text, int size, uint32_t colour) {
  const TextLayout layout(Utf16(text), {.font = "Body", .size = size, .colour = colour, .isBold = true}, 0,
                          false);
  Bitmap picture(layout.width() + 4, layout.height());
  layout.draw(picture, {2, 0}, {});
  return Make<Image>(Make<Texture>(picture));
}

SCENE(meadow) {
  const Ref<Quad> sky = Make<Quad>(4000, 4000, 0x9ADCF5), grass = Make<Quad>(4000, 4000, 0x86C95B);
  grass->setY(180);
  root.addChild(sky);
  root.addChild(grass);
  const Ref<Texture> texture = DrawBall();
  for (int i = 0; i < 40; ++i) root.addChild(Make<Ball>(texture, i));

  const Ref<Image> title =
      DrawText("Tap a ball · Тронь мяч · Άγγιξε μια μπάλα · ¡Toca una pelota!", 18, 0x20435C);
  title->setX(20);
  title->setY(18);
  title->setTouchable(false);
  root.addChild(title);
}
