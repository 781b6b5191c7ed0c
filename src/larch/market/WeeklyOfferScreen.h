// A pet that visits for some days: what it has lost, how much of that the player has found, and how long it
// stays. See Offers.
#pragma once

#include "larch/theme/ScreenWords.h"
#include "ui/ProgressBar.h"

namespace larch {

class OfferTile;

class WeeklyOfferScreen : public Screen {
 protected:
  void Initialize() override;

 private:
  void AddPet();
  void AddTime(double y);
  void AddProgress(double y);
  void ShowOffer();

  std::vector<Ref<OfferTile>> fTiles;
  Ref<Label> fTime, fFound;
  Ref<ui::ProgressBar> fProgress;
  Ref<Button> fBuyAll;
};

}  // namespace larch
