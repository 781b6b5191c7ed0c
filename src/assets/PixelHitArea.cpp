#include "assets/PixelHitArea.h"

namespace assets {

PixelHitArea::PixelHitArea(double sampling, int width, int height)
    : fSampling(sampling), fWidth(width), fHeight(height) {
  fBits.Resize(size_t(width) * size_t(height));
}

PixelHitArea::PixelHitArea(std::vector<uint32_t> words, double sampling, int width, int height)
    : fSampling(sampling), fWidth(width), fHeight(height), fBits(base::BitSet::FromRaw(std::move(words))) {
  if (!(sampling > 0) || width <= 0 || height <= 0)
    throw std::invalid_argument(
        "When providing raw data, sampling, width and height must be provided and other than 0");
}

PixelHitArea PixelHitArea::CreateHitArea(const Bitmap& picture, double sampling) {
  if (!(sampling >= 0.1 && sampling <= 1))
    throw std::invalid_argument("Incorrect bitmap sampling, correct range is 0.1 - 1");
  PixelHitArea area(sampling, int(std::ceil(picture.width() * sampling)),
                    int(std::ceil(picture.height() * sampling)));
  // Each sample is the pixel at its middle; the last one may have less to choose from.
  const auto middle = [&](int sample, int length) {
    return std::min(int((sample + 0.5) / sampling), length - 1);
  };
  std::vector<int> columns;
  for (int x = 0; x < area.fWidth; ++x) columns.push_back(middle(x, picture.width()));
  size_t bit = 0;
  for (int y = 0; y < area.fHeight; ++y) {
    const uint32_t* row = picture.row(middle(y, picture.height()));
    for (const int x : columns) {
      if (row[x] >> 24) area.fBits.Set1Pos(bit);
      ++bit;
    }
  }
  return area;
}

bool PixelHitArea::HitTest(const Point& p) const {
  const Point sample{p.x * fSampling, p.y * fSampling};
  return Rect{0, 0, double(fWidth), double(fHeight)}.contains(sample) &&
         fBits.Get1Pos(size_t(sample.y) * size_t(fWidth) + size_t(sample.x));
}

}  // namespace assets
