// Makes curious about the starter packs, and leads to them.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class SpecialStarterPackScreen : public Screen {
 protected:
  void Initialize() override;
};

}  // namespace larch
