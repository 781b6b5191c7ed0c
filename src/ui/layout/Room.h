// What there is for something along an axis: a fixed length, or one between two limits.
#pragma once

#include "ui/layout/Axis.h"

namespace ui {

struct Room {
  double fixed = NAN, min = 0, max = INFINITY;  // the upper limit wins

  double For(double needed) const { return std::isnan(fixed) ? std::min(max, std::max(min, needed)) : fixed; }
  friend bool operator==(const Room& a, const Room& b) {
    return SameOrNaN(a.fixed, b.fixed) && a.min == b.min && a.max == b.max;
  }
  Room Without(double taken) const {
    return {std::isnan(fixed) ? fixed : std::max(0.0, fixed - taken), std::max(0.0, min - taken),
            std::max(0.0, max - taken)};
  }
};

}  // namespace ui
