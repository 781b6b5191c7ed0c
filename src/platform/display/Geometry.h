// Points, rectangles and affine matrices, all values.
#pragma once

#include <algorithm>
#include <cmath>

namespace platform {

struct Point {
  double x = 0, y = 0;
  friend bool operator==(const Point&, const Point&) = default;
};

// Left and top edges are inside, right and bottom ones outside.
struct Rect {
  double x = 0, y = 0, width = 0, height = 0;

  double right() const { return x + width; }
  double bottom() const { return y + height; }
  bool isEmpty() const { return !(width > 0 && height > 0); }
  bool contains(const Point& p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }
  Rect intersection(const Rect& other) const;  // empty when they don't meet
  Rect united(const Rect& other) const;  // the smallest that holds both; an empty one counts for its corner
  friend bool operator==(const Rect&, const Rect&) = default;
};

// x' = a·x + c·y + tx, y' = b·x + d·y + ty
struct Matrix {
  double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  Point apply(const Point& p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  Rect boundsOf(const Rect& r) const;
  Matrix inverted() const;  // of a flattened one: all zero, so nothing is hit
  // First `first`, then `then`.
  friend Matrix operator*(const Matrix& first, const Matrix& then) {
    return {first.a * then.a + first.b * then.c,
            first.a * then.b + first.b * then.d,
            first.c * then.a + first.d * then.c,
            first.c * then.b + first.d * then.d,
            first.tx * then.a + first.ty * then.c + then.tx,
            first.tx * then.b + first.ty * then.d + then.ty};
  }
  friend bool operator==(const Matrix&, const Matrix&) = default;
};

// Two corners on a page of pixels, in quarters of one.
struct PagePart {
  uint16_t u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

// A rectangle as matrices leave it: a corner and the two edges that start there.
struct Patch {
  float x = 0, y = 0, rightX = 0, rightY = 0, downX = 0, downY = 0;

  Patch() = default;
  Patch(float left, float top, float width, float height) : x(left), y(top), rightX(width), downY(height) {}
  Rect bounds() const;
  Patch in(const Matrix& m) const {
    const float a = float(m.a), b = float(m.b), c = float(m.c), d = float(m.d);
    Patch p;
    p.x = a * x + c * y + float(m.tx);
    p.y = b * x + d * y + float(m.ty);
    p.rightX = a * rightX + c * rightY;
    p.rightY = b * rightX + d * rightY;
    p.downX = a * downX + c * downY;
    p.downY = b * downX + d * downY;
    return p;
  }
};

}  // namespace platform
