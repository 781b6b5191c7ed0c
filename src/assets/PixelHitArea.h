// Where a picture can be touched: one bit for each sample of it, set unless the sample is fully transparent.
#pragma once

#include "base/record/BitSet.h"
#include "platform/data/Bitmap.h"

namespace assets {

using namespace util;
using platform::Bitmap, platform::Point, platform::Rect;

class PixelHitArea {
 public:
  // Samples for each pixel along a side, from 0.1 to 1; throws for others.
  static PixelHitArea CreateHitArea(const Bitmap& picture, double sampling = 0.25);
  PixelHitArea(std::vector<uint32_t> words, double sampling, int width, int height);  // throws when one is 0

  bool HitTest(const Point& inPicture) const;  // false outside

  double Sampling() const { return fSampling; }
  int Width() const { return fWidth; }  // in samples
  int Height() const { return fHeight; }
  const std::vector<uint32_t>& AlphaDataRaw() const { return fBits.Raw(); }

 private:
  PixelHitArea(double sampling, int width, int height);
  double fSampling;
  int fWidth, fHeight;
  base::BitSet fBits;  // rows from the top
};

}  // namespace assets
