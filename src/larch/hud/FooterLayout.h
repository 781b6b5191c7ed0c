// Where an edition's footer has its parts, in reference units.
#pragma once

#include "ui/At.h"

namespace larch {

using util::Literal;

struct FooterLayout {
  ui::At Left, Middle, Right;  // of its background
  struct Spot {
    ui::At button, back, caption;
  };
  Spot Build, Pets, Storage, Collection;
  Literal RoundBack = "";  // a frame behind the first two
  double Friends;          // where the strip of friends begins
};

}  // namespace larch
