// The footer on a device: a row of large tiles. The player's friends rise over it when they are asked for.
#pragma once

#include "larch/hud/Footer.h"
#include "ui/button/Button.h"

namespace larch {

class MobileFooter : public Footer {
 protected:
  void Initialize() override;
  void ShowRest(bool isShown) override;
  void ShowTiles();
  Path PathOfActions() const override { return {772, 0, -58}; }

 private:
  struct Tile;
  static const Tile kTiles[];
  void AskForFriends();
  void ShowFriends();
  void HideFriends();
  std::vector<Ref<UIControl>> TakeFriends();  // they are the footer's no more

  std::vector<Ref<ui::Button>> fTiles;
  bool fHasTiles = true;
  Ref<UIControl> fFriends;
  Ref<ui::Button> fHide;
};

}  // namespace larch
