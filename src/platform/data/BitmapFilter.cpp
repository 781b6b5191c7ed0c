#include "platform/data/BitmapFilter.h"

namespace platform {

// One value for each pixel, 0 outside.
class Plane {
 public:
  Plane(int width, int height) : fWidth(width), fHeight(height), fValues(size_t(width) * size_t(height)) {}

  float& at(int x, int y) { return fValues[size_t(y) * size_t(fWidth) + size_t(x)]; }

  void blur(double width, double height, int quality) {
    for (int i = 0; i < quality; ++i) {
      Mix(BoxWeights(width), 1, 0);
      Mix(BoxWeights(height), 0, 1);
    }
  }
  void move(double x, double y) {
    Mix(StepWeights(x), 1, 0);
    Mix(StepWeights(y), 0, 1);
  }

 private:
  using Weights = std::vector<std::pair<int, float>>;  // by distance

  // The pixels at both ends of a box count as far as it covers them.
  static Weights BoxWeights(double size) {
    size = std::clamp(size, 1.0, 255.0);
    const int ends = int(std::ceil((size - 1) / 2));
    Weights weights;
    for (int i = -ends; i <= ends; ++i)
      weights.emplace_back(i, float(std::min(1.0, (size + 1) / 2 - std::abs(i)) / size));
    return weights;
  }
  static Weights StepWeights(double distance) {
    const double whole = std::floor(distance), rest = distance - whole;
    return {{-int(whole), float(1 - rest)}, {-int(whole) - 1, float(rest)}};
  }

  void Mix(const Weights& weights, int stepX, int stepY) {
    Plane mixed(fWidth, fHeight);
    for (const auto& [distance, weight] : weights) {
      const int dx = distance * stepX, dy = distance * stepY;
      for (int y = std::max(0, -dy); y < std::min(fHeight, fHeight - dy); ++y)
        for (int x = std::max(0, -dx); x < std::min(fWidth, fWidth - dx); ++x)
          mixed.at(x, y) += weight * at(x + dx, y + dy);
    }
    fValues.swap(mixed.fValues);
  }

  int fWidth, fHeight;
  std::vector<float> fValues;
};

static float AlphaOf(uint32_t pixel) { return float(pixel >> 24) / 255; }
static uint32_t Byte(float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

void Blur(Bitmap& bitmap, double width, double height, int quality) {
  const int w = bitmap.width(), h = bitmap.height();
  Plane planes[] = {{w, h}, {w, h}, {w, h}, {w, h}};  // blue, green, red times alpha, and alpha
  for (int y = 0; y < h; ++y) {
    for (int x = 0; x < w; ++x) {
      const uint32_t pixel = bitmap.row(y)[x];
      planes[3].at(x, y) = AlphaOf(pixel);
      for (const int c : {0, 1, 2})
        planes[c].at(x, y) = AlphaOf(pixel) * float(pixel >> (8 * c) & 0xFF) / 255;
    }
  }
  for (Plane& plane : planes) plane.blur(width, height, quality);
  for (int y = 0; y < h; ++y) {
    for (int x = 0; x < w; ++x) {
      const float alpha = planes[3].at(x, y);
      uint32_t pixel = bitmap.isOpaque() ? 0xFF000000 : Byte(alpha) << 24;
      for (const int c : {0, 1, 2}) pixel |= alpha > 0 ? Byte(planes[c].at(x, y) / alpha) << (8 * c) : 0;
      bitmap.row(y)[x] = pixel;
    }
  }
}

static Point Offset(const Shadow& shadow) {
  const double turn = shadow.angle * M_PI / 180;
  return {shadow.distance * std::cos(turn), shadow.distance * std::sin(turn)};
}

void Shadow::castBy(Bitmap& bitmap) const {
  const int w = bitmap.width(), h = bitmap.height();
  Plane outline(w, h);
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x) outline.at(x, y) = AlphaOf(bitmap.row(y)[x]);
  outline.blur(blurX, blurY, quality);
  outline.move(Offset(*this).x, Offset(*this).y);
  for (int y = 0; y < h; ++y) {
    for (int x = 0; x < w; ++x) {
      const float shade = std::min(1.0f, outline.at(x, y) * float(strength)) * float(alpha);
      uint32_t& pixel = bitmap.row(y)[x];
      if (Byte(shade) > 0) pixel = Over(Byte(shade) << 24 | (colour & 0xFFFFFF), pixel);
    }
  }
}

Rect Shadow::reach(const Rect& content) const {
  const Point offset = Offset(*this);
  const double x = (blurX - 1) / 2 * quality, y = (blurY - 1) / 2 * quality;
  const double left = std::floor(content.x + offset.x - x), top = std::floor(content.y + offset.y - y);
  return {left, top, std::ceil(content.right() + offset.x + x) - left,
          std::ceil(content.bottom() + offset.y + y) - top};
}

}  // namespace platform
