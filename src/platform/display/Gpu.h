// What drawing asks of the machine: a dozen functions, enough for OpenGL ES 2 and WebGL 1.
//
// Colours are premultiplied ARGB; pixels, too, but with red and blue exchanged, rows from the top. Everything
// is drawn as quads.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "platform/display/BlendMode.h"
#include "platform/display/Geometry.h"
#include "util/util.h"

namespace platform {

using namespace util;

inline uint32_t Premultiplied(uint32_t argb) {
  const uint32_t alpha = argb >> 24;
  if (alpha == 255) return argb;
  const auto channel = [&](int shift) {
    const uint32_t product = (argb >> shift & 255) * alpha + 128;
    return (product + (product >> 8)) >> 8 << shift;  // ÷ 255, to the nearest
  };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

inline uint32_t Straight(uint32_t premultiplied) {
  const uint32_t alpha = premultiplied >> 24;
  if (alpha == 0) return 0;
  const auto channel = [&](int shift) {
    return std::min(((premultiplied >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift;
  };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

inline uint32_t Exchanged(uint32_t argb) {  // red and blue
  return (argb & 0xFF00FF00) | (argb >> 16 & 255) | (argb & 255) << 16;
}

// One picture of a draw call.
struct GpuQuad {
  Patch place;      // in pixels of the target
  PagePart pixels;  // of the texture
  uint32_t colour;
  uint16_t texture = 0;  // among those of the draw call
  uint16_t isSmooth = 0;
};

struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

struct Effects {
  PixelRect clip;
  float saturation = 1;  // 0 = grey
  BlendMode blend = BlendMode::NORMAL;
  friend bool operator==(const Effects&, const Effects&) = default;
};

struct DrawCall {
  static constexpr int kMostTextures = 8;
  Effects effects;
  Matrix matrix;  // from the quads' space into pixels of the target
  float alpha = 1;
  int firstQuad = 0, quads = 0;
  int textureCount = 0;
  uint32_t versions = 0;  // changes whenever pixels of a texture do
  std::array<uint32_t, kMostTextures> textures{};
  std::array<float, 2 * kMostTextures> sizes{};  // width and height of each, in pixels
};

class GpuTexture;

class Gpu {
 public:
  virtual ~Gpu() { fBin->isClosed = true; }
  virtual std::string description() const = 0;
  virtual bool canBeLost() const { return false; }  // with all textures, as browsers do

  virtual void setTarget(const GpuTexture* texture, int width, int height) = 0;  // null = the window
  virtual void clear(uint32_t colour) = 0;
  virtual void draw(const GpuQuad* quads, const std::vector<DrawCall>& calls) = 0;
  // Spreads the alpha of a texture along one direction, over the whole target, in one colour.
  struct Blur {
    float x = 0, y = 0;  // the radius, in pixels of the texture
    uint32_t rgb = 0xFFFFFF;
    float strength = 1;
  };
  virtual void blur(const GpuTexture& texture, const Blur& blur) = 0;
  virtual void read(int width, int height, uint32_t* pixels) = 0;  // from the target, a texture

 protected:
  friend class GpuTexture;
  virtual uint32_t MakeTexture(int width, int height) = 0;
  virtual void Upload(uint32_t texture, const PixelRect& place, const uint32_t* pixels) = 0;
  virtual void DeleteTexture(uint32_t texture) = 0;

  // Textures may go in the middle of a drawing, or after their GPU: their numbers wait here.
  struct Bin {
    std::vector<uint32_t> textures;
    bool isClosed = false;
  };
  void EmptyBin() {
    for (const uint32_t texture : std::exchange(fBin->textures, {})) DeleteTexture(texture);
  }

 private:
  Ref<Bin> fBin = Make<Bin>();
};

// A picture in GPU memory, which goes with its last holder.
class GpuTexture {
 public:
  GpuTexture(Gpu& gpu, int width, int height)
      : fGpu(gpu), fBin(gpu.fBin), fId(gpu.MakeTexture(width, height)), fWidth(width), fHeight(height) {}
  GpuTexture(const GpuTexture&) = delete;
  ~GpuTexture() {
    if (!fBin->isClosed) fBin->textures.push_back(fId);
  }
  uint32_t id() const { return fId; }
  int width() const { return fWidth; }
  int height() const { return fHeight; }
  bool isLost() const { return fBin->isClosed; }
  void upload(const PixelRect& place, const uint32_t* pixels) { fGpu.Upload(fId, place, pixels); }

 private:
  Gpu& fGpu;
  Ref<Gpu::Bin> fBin;
  uint32_t fId;
  int fWidth, fHeight;
};

}  // namespace platform
