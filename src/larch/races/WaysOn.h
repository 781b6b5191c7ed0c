// The two buttons below the results of a race: to run again, and to the map. The race stays in sight behind
// what they open, until that closes.
#pragma once

#include "larch/racerules/RaceLevel.h"
#include "ui/popup/Screen.h"

namespace larch {

void AddWaysOn(ui::Screen& screen, const Ref<RaceLevel>& level, double middle);

}  // namespace larch
