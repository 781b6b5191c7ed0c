#include "platform/display/PixelPage.h"

#include "platform/data/Bitmap.h"
#include "platform/display/DisplayObject.h"
#include "platform/display/Texture.h"

namespace platform {

// Pixels a side, enough for the interface of the finest screens. Larger bitmaps are kept smaller and drawn at
// their size.
constexpr int kMostOfBitmap = 4096;

static int Shrunk(int length) { return std::min(length, kMostOfBitmap); }

PixelPage::PixelPage(const Bitmap& bitmap) : PixelPage(Shrunk(bitmap.width()), Shrunk(bitmap.height())) {
  setPixels(bitmap);
}

// Each pixel of a page that is smaller than its bitmap takes the average of the pixels under it.
static uint32_t Average(const Bitmap& bitmap, int left, int top, int right, int bottom) {
  uint32_t sums[4] = {};
  for (int y = top; y < bottom; ++y)
    for (int x = left; x < right; ++x) {
      const uint32_t pixel = Premultiplied(bitmap.row(y)[x]);
      for (int i = 0; i < 4; ++i) sums[i] += pixel >> 8 * i & 255;
    }
  const uint32_t count = uint32_t((right - left) * (bottom - top));
  uint32_t average = 0;
  for (int i = 0; i < 4; ++i) average |= (sums[i] + count / 2) / count << 8 * i;
  return average;
}

void PixelPage::setPixels(const Bitmap& bitmap) {
  if (bitmap.pixels().empty()) throw std::invalid_argument("The bitmap's pixels were freed");
  if (Shrunk(bitmap.width()) != fWidth || Shrunk(bitmap.height()) != fHeight)
    throw std::invalid_argument("A texture keeps its size");
  fPixels.resize(size_t(fWidth) * size_t(fHeight));
  const bool isSmaller = bitmap.width() > fWidth || bitmap.height() > fHeight;
  const auto column = [&](int x) { return int(int64_t(x) * bitmap.width() / fWidth); };
  const auto row = [&](int y) { return int(int64_t(y) * bitmap.height() / fHeight); };
  for (int y = 0; y < fHeight; ++y) {
    uint32_t* to = &fPixels[size_t(y) * size_t(fWidth)];
    const uint32_t* from = bitmap.row(row(y));
    if (isSmaller)
      for (int x = 0; x < fWidth; ++x)
        to[x] = Exchanged(Average(bitmap, column(x), row(y), column(x + 1), row(y + 1)));
    else
      std::transform(from, from + fWidth, to, [](uint32_t pixel) { return Exchanged(Premultiplied(pixel)); });
  }
  fIsNew = true;
  ++fVersion;
  DisplayObject::Changed();
}

void PixelPage::setPixels(const Bitmap& part, int x, int y) {
  const PixelRect place{x, y, part.width(), part.height()};
  if (x < 0 || y < 0 || x + place.width > fWidth || y + place.height > fHeight)
    throw std::out_of_range("Pixels outside of their texture");
  Update update{place, part.pixels()};
  for (uint32_t& pixel : update.pixels) pixel = Exchanged(Premultiplied(pixel));
  for (int row = 0; row < place.height && !fPixels.empty(); ++row)
    std::copy_n(&update.pixels[size_t(row * place.width)], place.width,
                &fPixels[size_t(y + row) * size_t(fWidth) + size_t(x)]);
  if (!fIsNew) fUpdates.push_back(std::move(update));
  ++fVersion;
  DisplayObject::Changed();
}

void PixelPage::free() {
  fIsFree = true;
  fPixels = {};
  fUpdates.clear();
  fOnGpu = nullptr;
  DisplayObject::Changed();
}

GpuTexture& PixelPage::on(Gpu& gpu) {
  if (!fOnGpu || fOnGpu->isLost()) {
    fOnGpu = Make<GpuTexture>(gpu, fWidth, fHeight);
    fIsNew = true;
  }
  if (fIsNew && !fPixels.empty()) {
    fOnGpu->upload({0, 0, fWidth, fHeight}, fPixels.data());
    if (!gpu.canBeLost()) fPixels = {};
    fUpdates.clear();  // they are in the pixels, too
  }
  fIsNew = false;
  for (const Update& update : fUpdates) fOnGpu->upload(update.place, update.pixels.data());
  fUpdates.clear();
  return *fOnGpu;
}

}  // namespace platform
