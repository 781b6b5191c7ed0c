// The two directions of the screen as values, so that what runs along either of them is written once.
//
//   for (const Axis axis : kAxes) size[axis] = std::max(size[axis], LengthOf(*child, axis));
#pragma once

#include "platform/display/DisplayObject.h"

namespace ui {

using namespace util;
using platform::DisplayObject;

enum class Axis { HORIZONTAL, VERTICAL };
constexpr Axis kAxes[] = {Axis::HORIZONTAL, Axis::VERTICAL};
constexpr Axis Across(Axis axis) { return axis == Axis::HORIZONTAL ? Axis::VERTICAL : Axis::HORIZONTAL; }

template <class T>
struct PerAxis {
  T horizontal{}, vertical{};

  T& operator[](Axis axis) { return axis == Axis::HORIZONTAL ? horizontal : vertical; }
  const T& operator[](Axis axis) const { return axis == Axis::HORIZONTAL ? horizontal : vertical; }
  friend bool operator==(const PerAxis&, const PerAxis&) = default;
};

inline double Along(Axis axis, const platform::Point& point) {
  return axis == Axis::HORIZONTAL ? point.x : point.y;
}
inline double PlaceOf(const DisplayObject& object, Axis axis) {
  return axis == Axis::HORIZONTAL ? object.x() : object.y();
}
inline double LengthOf(const DisplayObject& object, Axis axis) {
  return axis == Axis::HORIZONTAL ? object.width() : object.height();
}
PerAxis<double> MeasuredSize(DisplayObject& object);  // also of a control that is still to be drawn
inline void Place(DisplayObject& object, Axis axis, double at) {
  axis == Axis::HORIZONTAL ? object.setX(at) : object.setY(at);
}
inline void Stretch(DisplayObject& object, Axis axis, double length) {
  axis == Axis::HORIZONTAL ? object.setWidth(length) : object.setHeight(length);
}

}  // namespace ui
