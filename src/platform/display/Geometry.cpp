#include "platform/display/Geometry.h"

namespace platform {

Rect Rect::intersection(const Rect& other) const {
  const double left = std::max(x, other.x), top = std::max(y, other.y);
  const double w = std::min(right(), other.right()) - left, h = std::min(bottom(), other.bottom()) - top;
  return w > 0 && h > 0 ? Rect{left, top, w, h} : Rect{};
}

Rect Rect::united(const Rect& other) const {
  const double left = std::min(x, other.x), top = std::min(y, other.y);
  return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

Rect Matrix::boundsOf(const Rect& r) const {
  const Point origin = apply({r.x, r.y});
  const double ax = a * r.width, cx = c * r.height, bx = b * r.width, dx = d * r.height;
  return {origin.x + std::min(ax, 0.0) + std::min(cx, 0.0), origin.y + std::min(bx, 0.0) + std::min(dx, 0.0),
          std::abs(ax) + std::abs(cx), std::abs(bx) + std::abs(dx)};
}

Matrix Matrix::inverted() const {
  const double determinant = a * d - b * c;
  if (determinant == 0) return {0, 0, 0, 0, NAN, NAN};
  return {d / determinant,
          -b / determinant,
          -c / determinant,
          a / determinant,
          (c * ty - d * tx) / determinant,
          (b * tx - a * ty) / determinant};
}

Rect Patch::bounds() const { return Matrix{rightX, rightY, downX, downY, x, y}.boundsOf({0, 0, 1, 1}); }

}  // namespace platform
