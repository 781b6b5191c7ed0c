// The GPU through OpenGL ES 2 or WebGL 1, for one window. After a lost context, make another.
#pragma once

#include <map>

#include "platform/display/Gpu.h"

struct SDL_Window;

namespace platform {

class GlesGpu : public Gpu {
 public:
  explicit GlesGpu(SDL_Window& window, bool canBeLost = false);
  ~GlesGpu() override;

  std::string description() const override;
  bool canBeLost() const override { return fCanBeLost; }

  void setTarget(const GpuTexture* texture, int width, int height) override;
  void clear(uint32_t colour) override;
  void draw(const GpuQuad* quads, const std::vector<DrawCall>& calls) override;
  void blur(const GpuTexture& texture, const Blur& blur) override;
  void read(int width, int height, uint32_t* pixels) override;

 protected:
  uint32_t MakeTexture(int width, int height) override;
  void Upload(uint32_t texture, const PixelRect& place, const uint32_t* pixels) override;
  void DeleteTexture(uint32_t texture) override;

 private:
  struct Program {
    uint32_t id = 0;
    int linear, offset, alpha, sizes, saturation, radius, colour;
  };
  void MakeCurrent() const;  // several players may share a process
  static Program Link(const std::string& vertex, const std::string& fragment);
  const Program& PictureProgram(int textures, bool isGrey);
  void Bind(int unit, uint32_t texture);
  void SetClip(const PixelRect& clip);

  SDL_Window& fWindow;
  void* fContext;
  std::map<int, Program> fPictures;  // by number of textures, negative when grey
  Program fBlur;
  uint32_t fCorners = 0, fFrame = 0;  // GL's names of a buffer and a framebuffer
  static constexpr int kBuffers = 8;  // written in turn, so that the GPU may still read the former ones
  std::array<uint32_t, kBuffers> fBuffers{};
  int fBuffer = 0;
  bool fCanBeLost;
  int fWidth = 0, fHeight = 0;
  bool fIsWindow = true;
};

}  // namespace platform
