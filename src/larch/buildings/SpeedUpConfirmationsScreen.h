// Offers to finish at once, for gems, what takes its time: a pet that hatches or is bred, food that bakes, an
// obstacle that is cleared. The router pays when the player has agreed.
#pragma once

#include "anvil/AnvilTimer.h"
#include "larch/data/UniverseObject.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class SpeedUpConfirmationsScreen : public Screen {
 public:
  // The type is that of the slot, see CResource; an obstacle comes with itself.
  SpeedUpConfirmationsScreen(Ref<anvil::AnvilTimer> timer, int type, Ref<UniverseObject> obstacle = nullptr)
      : fTimer(std::move(timer)), fType(type), fObstacle(std::move(obstacle)) {}

  bool Result = false;

 protected:
  void Initialize() override;

 private:
  void AddPet(int unitId);
  void AddPicture(const Ref<DynamicSprite>& picture);
  void ShowTime();

  const Ref<anvil::AnvilTimer> fTimer;
  const int fType;
  const Ref<UniverseObject> fObstacle;
  Ref<Label> fTime;
  Ref<Button> fFinish;
};

}  // namespace larch
