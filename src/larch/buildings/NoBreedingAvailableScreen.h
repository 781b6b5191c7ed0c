// There is no garden where a pair could begin now.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class NoBreedingAvailableScreen : public Screen {
 protected:
  void Initialize() override;
};

}  // namespace larch
