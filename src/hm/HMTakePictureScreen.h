// The photo studio for pets, who pose and look to either side.
#pragma once

#include "larch/friends/TakePicturesScreen.h"

namespace hm {

class HMTakePictureScreen : public larch::TakePicturesScreen {
 protected:
  void Initialize() override;
  void AddPet(const util::Ref<larch::PlayerUnit>& pet) override;
};

}  // namespace hm
