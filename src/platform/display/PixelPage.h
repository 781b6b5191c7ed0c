// Pixels in memory, shared by all textures on them.
#pragma once

#include <vector>

#include "platform/display/Gpu.h"

namespace platform {

class Bitmap;

class PixelPage {
 public:
  explicit PixelPage(const Bitmap& bitmap);
  PixelPage(int width, int height) : fWidth(width), fHeight(height) { ++fCount; }  // to be drawn on
  PixelPage(const PixelPage&) = delete;
  ~PixelPage() { --fCount; }
  static int Count() { return fCount; }  // of the living

  int width() const { return fWidth; }
  int height() const { return fHeight; }
  const std::vector<uint32_t>& pixels() const { return fPixels; }
  void setPixels(const Bitmap& bitmap);
  void setPixels(const Bitmap& part, int x, int y);  // inside the page
  void free();
  bool isFree() const { return fIsFree; }
  uint32_t version() const { return fVersion; }  // counts every change of the pixels

  GpuTexture& on(Gpu& gpu);  // brought there when it isn't

 private:
  friend class Painter;
  static inline constinit thread_local int fCount = 0;

  int fWidth, fHeight;
  std::vector<uint32_t> fPixels;  // as the GPU takes them; gone once a lasting one has them
  struct Update {
    PixelRect place;
    std::vector<uint32_t> pixels;
  };
  std::vector<Update> fUpdates;  // on their way to the GPU
  Ref<GpuTexture> fOnGpu;
  uint32_t fVersion = 0;
  bool fIsFree = false, fIsNew = true;

  uint32_t fDrawCall = 0;  // the painter's note: in that draw call it has that unit
  uint16_t fUnit = 0;
};

}  // namespace platform
