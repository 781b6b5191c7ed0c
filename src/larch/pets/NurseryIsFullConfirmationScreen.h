// No room for another egg: the player upgrades the nursery, or looks after what is in it.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class NurseryIsFullConfirmationScreen : public Screen {
 protected:
  void Initialize() override;

 private:
  void GoThere();
};

}  // namespace larch
