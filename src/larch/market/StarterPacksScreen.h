// The starter packs that the player doesn't have yet, two at a time. It closes when there are none left.
#pragma once

#include "larch/market/OnlineScreen.h"

namespace larch {

class StarterPacksScreen : public OnlineScreen {
 protected:
  void Initialize() override;

 private:
  void ShowPacks();

  Ref<List> fPacks;
  std::vector<Ref<Button>> fArrows;
};

}  // namespace larch
