// An arrow and a spotlight lead from button to button: press the one that they show.
#include "assets/AssetManager.h"
#include "platform/data/Bitmap.h"
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/button/Button.h"
#include "ui/pointer/BlackHole.h"
#include "ui/pointer/DynamicIndicator.h"

using namespace ui;
using assets::AssetManager;
using platform::Bitmap, platform::Point;
using platform::Quad, platform::Sprite;

static Ref<Bitmap> DrawArrow() {
  const Ref<Bitmap> arrow = Make<Bitmap>(44, 56);
  for (int y = 0; y < 56; ++y)
    for (int x = 0; x < 44; ++x) {
      const double inside = (y < 28 ? 10 : (56 - y) * 0.78) - std::abs(x - 21.5);
      arrow->row(y)[x] = uint32_t(255 * std::clamp(inside, 0.0, 1.0)) << 24 | 0xFF8552;
    }
  return arrow;
}

// The rounds of a scene: which button, and from where the arrow shows it.
struct Guide : Object {
  void Next() {
    constexpr int orientations[] = {DynamicIndicator::ORIENTATION_DOWN, DynamicIndicator::ORIENTATION_LEFT,
                                    DynamicIndicator::ORIENTATION_UP_LEFT,
                                    DynamicIndicator::ORIENTATION_RIGHT};
    const std::string id = "step-" + std::to_string(fStep % 4);
    arrow->SetTargetHelperId(id, orientations[fStep % 4]);
    arrow->RemoveOnClick();
    arrow->AddToStage();
    light->SetHelperTarget(id);
    ++fStep;
  }
  Ref<DynamicIndicator> arrow;
  Ref<BlackHole> light;

 private:
  int fStep = 0;
};

SCENE(pointing) {
  PlainTheme::Start();
  root.addChild(Make<Quad>(4000, 4000, 0x3B7A57));
  if (!AssetManager::GetAtlas("arrow"))
    AssetManager::RegisterLocalAtlas("arrow", DrawArrow(),
                                     *platform::Xml::Parse("<a><sprite n='arrow' w='44' h='56'/></a>"));
  DynamicIndicator::Initialize("arrow", "arrow", 22, 56);

  const Point places[] = {{120, 140}, {560, 200}, {480, 420}, {160, 380}};
  for (int i = 0; i < 4; ++i) {
    const Ref<ui::Button> button = Make<ui::Button>("Step " + std::to_string(i + 1));
    button->SetHelperId("step-" + std::to_string(i));
    button->setX(places[i].x);
    button->setY(places[i].y);
    root.addChild(button);
  }
  const Ref<Guide> guide = Make<Guide>();
  guide->light = Make<BlackHole>(0x000000, 0.6, 100, 100, 90);
  guide->arrow = DynamicIndicator::GetInstance();
  guide->arrow->OnClickOnTarget = [guide = guide.get()](DynamicIndicator&) {
    platform::Runtime::Current().setTimeout(0, WhileAlive(guide, [guide] { guide->Next(); }));
  };
  root.addChild(guide->light);
  root.Keep(root.onRemovedFromStage.add([guide] { guide->arrow->dispose(); }));
  root.Keep(root.onAddedToStage.add([guide] { guide->Next(); }));
}
