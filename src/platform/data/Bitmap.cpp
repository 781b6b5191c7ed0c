#include "platform/data/Bitmap.h"

namespace platform {

constexpr uint32_t kAlpha = 0xFF000000;

Bitmap::Bitmap(int width, int height, uint32_t colour, bool isOpaque)
    : fWidth(width), fHeight(height), fIsOpaque(isOpaque) {
  if (!isSize(width, height)) throw std::invalid_argument("Invalid bitmap size");
  fPixels.assign(size_t(width) * size_t(height), isOpaque ? colour | kAlpha : colour);
}

void Bitmap::free() {
  fWidth = fHeight = 0;
  fPixels = {};
}

uint32_t Bitmap::pixel(int x, int y) const {
  return x >= 0 && y >= 0 && x < fWidth && y < fHeight ? row(y)[x] : 0;
}

}  // namespace platform
