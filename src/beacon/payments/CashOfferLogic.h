// What to offer to a player: those who have paid before are offered what they usually pay, and with every
// offer that passes the bonus grows.
#pragma once

#include "util/util.h"

namespace beacon {

using namespace util;

struct CashOfferLogic {
  struct Spending {
    int64_t Purchases = 0, Cents = 0;
    int32_t Average() const { return Purchases > 0 ? ToInt32(Cents / Purchases) : 0; }  // cents
  };
  struct Choice {
    int DiscountIndex;
    int32_t UsdAmount1, UsdAmount2;  // cents
  };
  // `discounts` is the number of bonuses; `previous` the last one, -1 for none.
  static Choice Generate(const Spending& everywhere, const Spending& here, int discounts, int previous);

  static int32_t RoundUp(int32_t amount);  // to what looks like a package
};

}  // namespace beacon
