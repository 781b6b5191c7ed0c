// All about a building or a pet, on a device, and the button that buys it if it is for sale.
#pragma once

#include "larch/market/MarketItem.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class MobileInfoScreen : public Screen {
 public:
  explicit MobileInfoScreen(ItemInfo info) : fInfo(std::move(info)) {}

 protected:
  void Initialize() override;

 private:
  bool IsOfCar() const { return fInfo.Description.empty() && !fInfo.Speed.Value.empty(); }
  std::string WhyNot() const;  // it can't be bought; empty when it can
  void AddPicture();
  void AddDescription();
  void AddFact(double x, double y, const ItemInfo::Fact& fact);
  void AddBuyButton();

  const ItemInfo fInfo;
};

}  // namespace larch
