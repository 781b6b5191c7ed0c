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

Rect Bitmap::visibleBounds() const {
  const auto isVisible = [](uint32_t pixel) { return pixel != 0; };
  int left = fWidth, right = 0, top = fHeight, bottom = 0;
  for (int y = 0; y < fHeight; ++y) {
    const uint32_t *start = row(y), *end = start + fWidth;
    const int first = int(std::find_if(start, end, isVisible) - start);
    if (first == fWidth) continue;
    while (!isVisible(end[-1])) --end;
    left = std::min(left, first);
    right = std::max(right, int(end - start));
    top = std::min(top, y);
    bottom = y + 1;
  }
  if (right == 0) return {};
  return {double(left), double(top), double(right - left), double(bottom - top)};
}

void Bitmap::copyPixels(const Bitmap& from, const Rect& area, int x, int y) {
  const Rect wanted = area.intersection({0, 0, double(from.fWidth), double(from.fHeight)});
  const Rect place =
      Rect{wanted.x - area.x + x, wanted.y - area.y + y, wanted.width, wanted.height}.intersection(
          {0, 0, double(fWidth), double(fHeight)});
  if (place.isEmpty()) return;
  const int left = int(place.x), top = int(place.y), fromX = int(place.x - x + area.x),
            fromY = int(place.y - y + area.y);
  for (int i = 0; i < int(place.height); ++i) {
    uint32_t* target = row(top + i) + left;
    std::copy_n(from.row(fromY + i) + fromX, int(place.width), target);
    if (fIsOpaque && !from.fIsOpaque)
      std::for_each_n(target, int(place.width), [](uint32_t& p) { p |= kAlpha; });
  }
}

// Straight colours, so each counts by its own alpha.
uint32_t Over(uint32_t below, uint32_t above) {
  const uint32_t aboveAlpha = above >> 24, belowAlpha = (below >> 24) * (255 - aboveAlpha);  // in 1/255
  if (aboveAlpha == 0) return below;
  if (belowAlpha == 0) return above;
  const uint32_t sum = aboveAlpha * 255 + belowAlpha;
  uint32_t mixed = (sum + 127) / 255 << 24;
  for (const int shift : {16, 8, 0}) {
    const uint32_t colour = (above >> shift & 0xFF) * aboveAlpha * 255 + (below >> shift & 0xFF) * belowAlpha;
    mixed |= (colour + sum / 2) / sum << shift;
  }
  return mixed;
}

// The colour between four pixels. Their alphas are weights too.
static uint32_t Between(const Bitmap& picture, double x, double y) {
  const double left = std::floor(x - 0.5), top = std::floor(y - 0.5);
  double alpha = 0, colours[3] = {};
  for (const int i : {0, 1, 2, 3}) {
    const double column = left + (i & 1), line = top + (i >> 1);
    const uint32_t pixel = picture.pixel(std::clamp(int(column), 0, picture.width() - 1),
                                         std::clamp(int(line), 0, picture.height() - 1));
    const double weight = (1 - std::abs(x - 0.5 - column)) * (1 - std::abs(y - 0.5 - line)) * (pixel >> 24);
    alpha += weight;
    for (const int c : {0, 1, 2}) colours[c] += weight * (pixel >> (8 * c) & 0xFF);
  }
  uint32_t mixed = uint32_t(alpha + 0.5) << 24;
  if (mixed == 0) return 0;
  for (const int c : {0, 1, 2}) mixed |= uint32_t(colours[c] / alpha + 0.5) << (8 * c);
  return mixed;
}

void Bitmap::draw(const Bitmap& picture, const Matrix& matrix, bool isSmooth) {
  const Rect whole{0, 0, double(picture.fWidth), double(picture.fHeight)};
  const Rect place = matrix.boundsOf(whole).intersection({0, 0, double(fWidth), double(fHeight)});
  if (place.isEmpty()) return;
  const Matrix back = matrix.inverted();
  for (int y = int(place.y); y < int(std::ceil(place.bottom())); ++y) {
    uint32_t* target = row(y);
    for (int x = int(place.x); x < int(std::ceil(place.right())); ++x) {
      const Point from = back.apply({x + 0.5, y + 0.5});
      if (!whole.contains(from)) continue;
      target[x] = Over(target[x],
                       isSmooth ? Between(picture, from.x, from.y) : picture.row(int(from.y))[int(from.x)]);
    }
  }
}

}  // namespace platform
