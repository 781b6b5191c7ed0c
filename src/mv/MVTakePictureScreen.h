// The photo studio for cars, which are turned around.
#pragma once

#include "larch/friends/TakePicturesScreen.h"

namespace mv {

class MVTakePictureScreen : public larch::TakePicturesScreen {
 protected:
  void Initialize() override;
  util::Literal RemoveIcon() const override;
  void AddPet(const util::Ref<larch::PlayerUnit>& car) override;
};

}  // namespace mv
