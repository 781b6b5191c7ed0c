#include "content/draw/Motion.h"

namespace content {

namespace {

double Smooth(double from, double to, double at) {
  const double part = std::clamp((at - from) / (to - from), 0.0, 1.0);
  return part * part * (3 - 2 * part);
}

struct Point {
  double x, y;
};

// How far the point (u, v) of the still picture moves; both run from 0 to 1, the animal looks left.
Point Shift(const Motion& motion, double u, double v) {
  Point shift{0, 0};
  const double head = Smooth(0.42, 0.05, u) * Smooth(0.75, 0.3, v);
  shift.y += head * motion.nod;
  const double tail = Smooth(0.72, 1, u) * Smooth(0.7, 0.2, v);
  shift.x += tail * motion.tail;
  shift.y += tail * std::abs(motion.tail) * 0.4;
  shift.x += (u - 0.5) * motion.squash * 0.5;
  shift.y += (1 - v) * motion.squash;
  return shift;
}

// The pixels of a picture with a straight way to each.
struct Pixels {
  explicit Pixels(const Picture& picture)
      : width(picture.Width()),
        height(picture.Height()),
        first(picture.Row(0)),
        step(height > 1 ? picture.Row(1) - first : 0) {}
  int width, height;
  const uint32_t* first;
  ptrdiff_t step;

  uint32_t Between(double x, double y) const {
    const int left = int(std::floor(x)), top = int(std::floor(y));
    if (left < -1 || top < -1 || left >= width || top >= height) return 0;
    const int u = int((x - left) * 256), v = int((y - top) * 256);
    uint32_t sum[4] = {0, 0, 0, 0};
    for (int i = 0; i < 4; i++) {
      const int px = left + i % 2, py = top + i / 2;
      if (px < 0 || py < 0 || px >= width || py >= height) continue;
      const uint32_t weight = uint32_t((i % 2 ? u : 256 - u) * (i / 2 ? v : 256 - v)),
                     pixel = first[py * step + px];
      for (int channel = 0; channel < 4; channel++) sum[channel] += weight * (pixel >> (8 * channel) & 255);
    }
    uint32_t pixel = 0;
    for (int channel = 0; channel < 4; channel++) pixel |= ((sum[channel] + 32768) >> 16) << (8 * channel);
    return pixel;
  }
};

}  // namespace

Picture Bent(const Picture& still, const Motion& motion) {
  constexpr int kMesh = 8;  // the shift is smooth: between the knots of a mesh it is a mean
  const double width = still.Width() - 2 * kRoom, height = still.Height() - 2 * kRoom,
               length = std::max(width, height);
  const int columns = still.Width() / kMesh + 2, rows = still.Height() / kMesh + 2;
  std::vector<Point> mesh;
  for (int row = 0; row < rows; row++) {
    for (int column = 0; column < columns; column++) {
      const double x = column * kMesh, y = row * kMesh;
      Point from{x, y};  // a few steps find the point that moved here
      for (int step = 0; step < 6; step++) {
        const Point shift = Shift(motion, (from.x - kRoom) / width, (from.y - kRoom) / height);
        from = {x - shift.x * length, y - shift.y * length};
      }
      mesh.push_back(from);
    }
  }

  Picture bent(still.Width(), still.Height());
  const Pixels pixels(still);
  for (int y = 0; y < bent.Height(); y++) {
    uint32_t* line = bent.Row(y);
    const double v = y % kMesh / double(kMesh);
    for (int x = 0; x < bent.Width(); x++) {
      const Point* knot = &mesh[size_t(y / kMesh * columns + x / kMesh)];
      const double u = x % kMesh / double(kMesh);
      auto mean = [&](double Point::*axis) {
        return (knot[0].*axis * (1 - u) + knot[1].*axis * u) * (1 - v) +
               (knot[columns].*axis * (1 - u) + knot[columns + 1].*axis * u) * v;
      };
      line[x] = pixels.Between(mean(&Point::x), mean(&Point::y));
    }
  }
  bent.Changed();
  return bent;
}

}  // namespace content
