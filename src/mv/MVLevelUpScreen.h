// The new level over the lights of the town.
#pragma once

#include "larch/pets/LevelUpScreen.h"

namespace mv {

class MVLevelUpScreen : public larch::LevelUpScreen {
 protected:
  void Initialize() override;
};

}  // namespace mv
