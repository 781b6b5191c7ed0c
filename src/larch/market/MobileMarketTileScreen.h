// A market on a device: one row of tall tiles, of all pets under their tabs or of one group of buildings. A
// tile leads to the screen on which it is bought.
//
//   Make<MobileMarketTileScreen>(MarketScreen::BUILDINGS, BuildingCategory::HABITAT)
#pragma once

#include "larch/market/MarketScreen.h"

namespace larch {

class MobileMarketTileScreen : public MarketScreen {
 public:
  using MarketScreen::MarketScreen;

 protected:
  void Initialize() override;
  void InitializeList() override;
  MarketTab::Tabs Tabs() const override;
  void Take(MarketItem& item) override;
};

}  // namespace larch
