// The new level as a badge, with congratulations.
#pragma once

#include "larch/pets/LevelUpScreen.h"

namespace hm {

class HMLevelUpScreen : public larch::LevelUpScreen {
 protected:
  void InitLevelGraphics() override;
  void Initialize() override;
};

}  // namespace hm
