// What windows that size and place themselves leave free at the edges of the stage.
#pragma once

#include "ui/layout/Axis.h"

namespace ui {

struct StageMargins {
  double top = 0, right = 0, bottom = 0, left = 0;

  double Before(Axis axis) const { return axis == Axis::HORIZONTAL ? left : top; }
  double After(Axis axis) const { return axis == Axis::HORIZONTAL ? right : bottom; }
  double Along(Axis axis) const { return Before(axis) + After(axis); }
};

}  // namespace ui
