// From the grid of a layer to the picture of the world, and back.
#pragma once

#include "platform/display/Geometry.h"
#include "util/util.h"

namespace iso {

using namespace util;
using platform::Matrix, platform::Point, platform::Rect;

// A place on a layer, along the two edges of its grid. The third number is free: a camera has its zoom there.
struct Point3 {
  double x = 1, y = 1, z = 1;
  friend bool operator==(const Point3&, const Point3&) = default;
};

struct Cell {
  int x = 0, y = 0;
  friend bool operator==(const Cell&, const Cell&) = default;
};

class IsoProjection {
 public:
  enum class Type { ISOMETRIC, ORTHOGONAL };
  IsoProjection(Type type, double cellWidth, double cellHeight);

  Point LayerToScreen(const Point3& point) const { return fForward.apply({point.x, point.y}); }
  Point3 ScreenToLayer(const Point& point) const {
    const Point p = fBack.apply(point);
    return {p.x, p.y};
  }

 private:
  Matrix fForward, fBack;
};

}  // namespace iso
