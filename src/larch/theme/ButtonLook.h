// One look of a button: its frames and its measures at the reference density. The labels are the edition's.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct ButtonLook {
  Literal name;    // of the style, or the class of a tile
  Literal frames;  // "*" stands for the state; without it all states look the same
  struct Shape {
    double width = 0, height = 0;  // at least
    enum Room { GROWS, KEEPS_HEIGHT, KEEPS_SIZE } whenFull = GROWS;
    // NAN and "" leave these as the screen has set them.
    double top = NAN, gap = NAN;          // above the label, and between it and the icon
    Literal icon = "", vertical = "top";  // where the icon stands, and both of them in the button

    bool isSliced = true;   // or stretched as a whole
    Literal disabled = "";  // one frame for buttons of all colours
    Literal selected = "";  // the state whose frame a selected one shows
  } shape;
};

}  // namespace larch
