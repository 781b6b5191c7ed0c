// The player chooses the pet that lives in the favourite garden.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class FavoritePetScreen : public Screen {
 protected:
  void Initialize() override;

 private:
  void Choose(int petId);

  Ref<List> fPets;
};

}  // namespace larch
