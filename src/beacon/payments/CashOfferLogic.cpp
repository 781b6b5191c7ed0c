#include "beacon/payments/CashOfferLogic.h"

#include "base/RNG.h"

namespace beacon {

using base::RNG;

static int32_t UsualDollars(const CashOfferLogic::Spending& everywhere,
                            const CashOfferLogic::Spending& here) {
  if (everywhere.Average() == 0 || here.Average() == 0) return (everywhere.Average() + here.Average()) / 100;
  const int32_t dollars = ToInt32((everywhere.Average() + 2.0 * here.Average()) / 3) / 100;
  if (dollars > 50) return dollars / 4;
  if (dollars > 20) return dollars / 2;
  return dollars < 2 ? 3 : dollars;
}

CashOfferLogic::Choice CashOfferLogic::Generate(const Spending& everywhere, const Spending& here,
                                                int discounts, int previous) {
  const bool hasPaid = everywhere.Purchases > 0;
  int index = std::min(previous + 1, discounts - 1);
  if (!hasPaid) index = std::max(index, discounts - 2);

  int32_t dollars = 0, times = 0;
  if (here.Purchases > 0) {
    dollars = UsualDollars(everywhere, here);
    times = RNG::GetRandomInt(3, 10);
  } else {
    if (hasPaid) dollars = everywhere.Average() > 0 ? everywhere.Average() / 100 : RNG::GetRandomInt(2, 5);
    if (!hasPaid) dollars = RNG::GetRandomInt(1, 3);
    times = RNG::GetRandomInt(3, 6);
  }
  if (dollars <= 0) dollars = RNG::GetRandomInt(1, 5);
  return {index, dollars * 100, dollars * 100 * times};
}

int32_t CashOfferLogic::RoundUp(int32_t amount) {
  const int32_t step = amount > 100 ? 10 : amount > 50 ? 5 : amount > 10 ? 2 : 1;
  return (amount + step - 1) / step * step;
}

}  // namespace beacon
