// Bends the picture of a standing animal that looks left: head and tail move, the legs stay as they are.
#pragma once

#include "content/draw/Picture.h"

namespace content {

constexpr int kRoom = 60;  // pixels of air around an animal, for its hat and its steps

// How a picture is bent. Lengths are parts of the animal's length.
struct Motion {
  double rise = 0;  // of the whole body
  double nod = 0, tail = 0;
  double squash = 0;  // lower and wider
  double tilt = 0;    // degrees, head up
  double closed = 0;  // eyelids
  bool isMirrored = false;
};

// The picture has kRoom pixels of air on each side, before and after.
Picture Bent(const Picture& still, const Motion& motion);

}  // namespace content
