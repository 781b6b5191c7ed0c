// Players who like the game's page in the network get a pet, once.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class LikeHollowmerePopup : public Screen {
 protected:
  void Initialize() override;
};

}  // namespace larch
