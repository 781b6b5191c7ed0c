// The pet market: friends who help fill its stalls, row by row, and each full row is worth a reward.
#pragma once

#include <array>

#include "larch/market/OnlineScreen.h"
#include "ui/ProgressBar.h"

namespace larch {

class PetMarketScreen : public OnlineScreen {
 public:
  void Construct() override;

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  void AddInfo();
  void AddRow(size_t index);
  void ShowTime();
  void Act();
  static void AskFriends();

  struct Row {
    Ref<List> helpers;
    Ref<Button> claim;
    Ref<Label> claimed;
    Ref<DynamicSprite> icon;  // of what was claimed
  };
  std::array<Row, 3> fRows;
  Ref<Label> fResets, fTimeLeft;
  Ref<ui::ProgressBar> fProgress;
  Ref<Button> fAct;
};

}  // namespace larch
