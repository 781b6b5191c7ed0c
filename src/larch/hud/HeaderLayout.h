// Where an edition's header has its parts, in reference units.
#pragma once

#include "ui/At.h"

namespace larch {

using util::Literal;

struct HeaderLayout {
  Literal LevelIcon, PlusIcon;  // frames
  ui::At Level, LevelBar, LevelNumber;

  struct Counter {
    double icon, button;       // from the left; number and background end at the button
    double iconOnDevices = 0;  // how much further there
  };
  Counter Coins, Gems, Crystals, Food;
  // What all counters have alike: heights, and the size of what isn't as large as its picture.
  ui::At Icon, Number, Button, Background;
};

}  // namespace larch
