// What the buttons of one edition have of their own, beside the looks that all share.
#pragma once

#include <span>

#include "larch/theme/ButtonLook.h"

namespace larch {

struct EditionLooks {
  struct Room {  // above the label, and between it and the icon
    Literal name;
    double top = NAN, gap = NAN;
  };
  struct Borrowed {  // the look of another button
    Literal name, like;
  };
  std::span<const Room> rooms;
  std::span<const Borrowed> borrowed;
  std::span<const ButtonLook> buttons;
  Literal rows;  // the frames of pets in a list, of which one is chosen
};

}  // namespace larch
