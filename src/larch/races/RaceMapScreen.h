// The way to every race: a tall map with a stone for each level, where an arrow shows the level that the
// player has reached. Fingers drag it; a mouse that rests near its upper or lower edge moves it on.
#pragma once

#include "larch/racerules/RaceLevel.h"
#include "larch/theme/ScreenWords.h"
#include "ui/pointer/DynamicIndicator.h"

namespace platform {
class ParticleSystem;
}

namespace larch {

class RaceMapScreen : public Screen {
 public:
  static std::string StoneId(int level) { return "race-map-button-" + std::to_string(level); }

 protected:
  void Initialize() override;
  void Draw() override;
  void DoDispose() override;

 private:
  void AddGround();
  void AddStone(const Ref<RaceLevel>& level);
  void Enter(const Ref<RaceLevel>& level);

  void DriftWith(const platform::TouchEvent& event);
  void PointAt(int level, double seconds);
  void HandleArrival();
  void ShowArrow();

  struct Stone {
    Ref<RaceLevel> level;
    Ref<Button> button;
    bool isLocked;
  };
  Ref<ui::Scroller> fView;
  Ref<Sprite> fMap;
  std::vector<Stone> fStones;
  Ref<ui::DynamicIndicator> fArrow;
  Ref<platform::ParticleSystem> fSparks;
  Connection fDrift;
  int fStep = 0;             // pixels for each frame of drifting
  bool fIsOnItsWay = false;  // the arrow, to a level that has just been opened
};

}  // namespace larch
