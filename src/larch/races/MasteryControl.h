// The five stars of a level. One that has just been earned comes with sparks and a sound.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace platform {
class ParticleSystem;
}

namespace larch {

class MasteryControl : public ui::UIControl {
 public:
  static constexpr double WIDTH = 231, HEIGHT = 44;

  explicit MasteryControl(int stars = 0) : fCount(stars) {}

  int Stars() const { return fCount; }
  void SetStars(int stars) { Change(fCount, stars); }
  // Nothing happens for the number that is shown. Else `awarded` hears once from where on the stage a reward
  // can fly.
  void SetStarsWithFX(int stars, std::function<void(const ui::Point& onStage)> awarded);

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  void Celebrate();

  int fCount;
  std::vector<Ref<DynamicSprite>> fStars;
  std::function<void(const ui::Point&)> fAwarded;
  Ref<platform::ParticleSystem> fSparks;
};

}  // namespace larch
