// A picture in memory: straight ARGB, 0xAARRGGBB, rows from the top. Transparent pixels keep their hidden
// colours. Pictures are shared by Ref; free() gives the memory back while others still hold one.
#pragma once

#include "platform/display/Geometry.h"
#include "util/util.h"

namespace platform {

using namespace util;

uint32_t Over(uint32_t below, uint32_t above);  // one colour laid over another

class Bitmap {
 public:
  static constexpr int64_t kMostPixels = 1 << 24;  // 64 MB
  static bool isSize(int64_t width, int64_t height) {
    return width > 0 && height > 0 && width <= kMostPixels && width * height <= kMostPixels;
  }

  Bitmap(int width, int height, uint32_t colour = 0, bool isOpaque = false);  // throws unless isSize()
  void free();

  int width() const { return fWidth; }
  int height() const { return fHeight; }
  bool isOpaque() const { return fIsOpaque; }  // every alpha is FF

  uint32_t pixel(int x, int y) const;  // 0 outside
  uint32_t* row(int y) { return &fPixels[size_t(y) * size_t(fWidth)]; }
  const uint32_t* row(int y) const { return &fPixels[size_t(y) * size_t(fWidth)]; }
  const std::vector<uint32_t>& pixels() const { return fPixels; }
  Rect visibleBounds() const;  // the smallest that holds every pixel that isn't 0; empty when there is none

  // Unchanged, not blended; what lies outside of either picture is left out.
  void copyPixels(const Bitmap& from, const Rect& area, int x, int y);
  // Laid over what is there. Without smoothing each pixel takes the colour at its middle.
  void draw(const Bitmap& picture, const Matrix& matrix = {}, bool isSmooth = false);

 private:
  int fWidth, fHeight;
  bool fIsOpaque;
  std::vector<uint32_t> fPixels;
};

}  // namespace platform
