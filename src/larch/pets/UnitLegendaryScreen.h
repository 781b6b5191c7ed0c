// The player's legendary artifacts, one for each day of a month, and the pets that all of them together call.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class UnitLegendaryScreen : public Screen {
 protected:
  void Initialize() override;

 private:
  void AddArtifacts();
  void AddPets(double top);
};

}  // namespace larch
