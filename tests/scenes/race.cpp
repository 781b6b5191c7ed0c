// Races to play: press anywhere, or the space bar, when the runner's mark meets a line. The buttons begin
// others. The pictures come from a content server (see world.cpp).
#include "core/SystemCore.h"
#include "larch/racerules/Booster.h"
#include "larch/races/RaceTrack.h"
#include "larch/theme/ScreenWords.h"
#include "platform/Runtime.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/game/Hollowmere.h"
#include "ui/pointer/DynamicIndicator.h"

using namespace larch;

namespace {

struct Kind {
  const char* name;
  int level, pet, petLevel;
  std::vector<int> boosters;
};
const Kind kKinds[] = {
    {"race", 1, 6, 5, {}},
    {"first", RaceLevel::TUTORIAL, 16, 14, {}},
    {"boosted", 60, 6, 30, {Booster::LARGE_ROCKET, Booster::LARGE_WING_BOOTS, Booster::LARGE_SLINGSHOT}}};

void Begin(platform::Sprite& root, const Kind& kind) {
  platform::Runtime::Current().seed(5);  // the same race each time
  const Ref<PlayerUnit> pet = PlayerUnit::Create(kind.pet, -1);
  pet->SetLevel(kind.petLevel);
  const Ref<RaceLevel> level = kind.level == RaceLevel::TUTORIAL ? RaceLevelHelper::GetTutorialLevel()
                                                                 : RaceLevelHelper::GetLevel(1, kind.level);
  if (root.numChildren() > int(std::size(kKinds))) root.removeChild(root.getChildAt(0), true);
  root.addChildAt(Make<RaceTrack>(level, pet, kind.boosters), 0);
}

}  // namespace

SCENE(race) {
  Hollowmere::Start(root, [&root] {
    ui::DynamicIndicator::Initialize("ui", "indicator-place", SystemCore::Scaled(44), SystemCore::Scaled(78));
    double x = 10;
    for (const Kind& kind : kKinds) {
      const Ref<Button> button =
          ui::Add(root, Make<Button>(kind.name, LarchTheme::BUTTON_ROUNDED_22x22_BLUE), {x, 6, 80});
      button->SetHelperId(std::string("race-") + kind.name);
      button->Keep(button->OnRelease.add([&] { Begin(root, kind); }));
      x += 90;
    }
    Begin(root, kKinds[0]);
  });
}
