// Offers to finish a construction at once, for gems. The router pays when the player has agreed.
#pragma once

#include "larch/data/UniverseObject.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class SpeedUpBuildingConfirmationScreen : public Screen {
 public:
  explicit SpeedUpBuildingConfirmationScreen(Ref<UniverseObject> building) : fBuilding(std::move(building)) {}

  bool Result = false;

 protected:
  void Initialize() override;

 private:
  void ShowTime();  // and what it costs by now

  const Ref<UniverseObject> fBuilding;
  Ref<Label> fTime;
  Ref<Button> fFinish;
};

}  // namespace larch
