// Bends the picture of a standing animal that looks left: legs and tail more than the body.
#pragma once

#include "content/draw/Picture.h"

namespace content {

constexpr int kRoom = 60;  // pixels of air around an animal, for its hat and its steps

// How a picture is bent. Lengths are parts of the animal's length; a phase of 1 is one whole stride.
struct Motion {
  double stride = 0, phase = 0;
  bool isGallop = false;  // both front legs together, then both hind legs
  double rise = 0;        // of the whole body
  double nod = 0, tail = 0;
  double squash = 0;  // lower and wider
  double tilt = 0;    // degrees, head up
  double closed = 0;  // eyelids
  bool isMirrored = false;
};

// The picture has kRoom pixels of air on each side, before and after.
Picture Bent(const Picture& still, const Motion& motion);

}  // namespace content
