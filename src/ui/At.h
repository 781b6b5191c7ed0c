// Where a part stands, written for the reference density:
//
//   fFeed = Add(Make<Button>(Lang("feed-lb")), {410, 360, 250});   // x, y, width; its own height
//   Add(root, Make<Label>("12"), {20, 20});                         // outside of controls
//
// What isn't said stays as the part has it.
#pragma once

#include <cmath>

#include "platform/display/Container.h"

namespace ui {

using namespace util;

struct At {
  double x = NAN, y = NAN, width = NAN, height = NAN;
};

void Place(platform::DisplayObject& part, const At& at);

// Adds first, so that the theme has styled the part before anything else is said about it.
template <class T>
Ref<T> Add(platform::Container& to, const Ref<T>& part, const At& at = {}) {
  to.addChild(part);
  Place(*part, at);
  return part;
}

}  // namespace ui
