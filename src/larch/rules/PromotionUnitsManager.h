// Free pets: one for playing on a device with one's friends, and those that other pages give to players who
// follow their links. Nobody gets a second one while they own the first.
#pragma once

#include "util/util.h"

namespace larch {

struct PromotionUnitsManager {
  static void Begin();  // once a run, when it is known whether the tutorial is over; before its end nothing
};

}  // namespace larch
