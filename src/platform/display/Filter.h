// An effect over an object's picture, drawn once and kept until the object changes. The kept picture belongs
// to the object, not to the filter, so that many objects may share one filter.
#pragma once

#include "util/util.h"

namespace platform {

class DisplayObject;
class Painter;

class Filter : public util::Object {
 public:
  virtual void draw(Painter& painter, DisplayObject& object) = 0;  // in the object's place
};

}  // namespace platform
