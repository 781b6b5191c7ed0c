// Where something stands in a room that is larger than it.
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

struct Align {
  static constexpr Literal LEFT = "left", CENTER = "center", RIGHT = "right";
  static constexpr Literal TOP = "top", MIDDLE = "middle", BOTTOM = "bottom";
  static constexpr Literal JUSTIFY = "justify";  // as large as the room

  // How much of the free room comes before it.
  static constexpr double Lead(std::string_view align, double freeRoom) {
    if (align == CENTER || align == MIDDLE) return freeRoom / 2;
    return align == RIGHT || align == BOTTOM ? freeRoom : 0;
  }
};

}  // namespace ui
