// The starter packs that the player doesn't have yet, two at a time. It closes when there are none left.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class StarterPacksScreen : public Screen {
 public:
  void Construct() override;

 protected:
  void Initialize() override;

 private:
  void ShowPacks();

  Ref<List> fPacks;
  std::vector<Ref<Button>> fArrows;
};

}  // namespace larch
