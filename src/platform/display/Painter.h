// Walks the tree and turns it into as few draw calls as its textures, blend modes and clips allow.
#pragma once

#include "platform/display/DisplayObject.h"

namespace platform {

class Painter {
 public:
  virtual ~Painter() = default;
  // Draws an object in its place: its matrix, alpha, blend mode, clip and filter count from here on.
  virtual void draw(DisplayObject& object) = 0;
};

}  // namespace platform
