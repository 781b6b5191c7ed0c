// More gems than usual for real money, for a while: the service says when, the game shows it.
#pragma once

#include "util/util.h"

namespace larch {

struct CashOfferHandler {
  static void Begin();  // when it is known whether the tutorial is over; before its end there are no offers
  static int32_t CashOfferAmountCallback(int32_t cents) { return cents / 8; }  // the gems for US cents
};

}  // namespace larch
