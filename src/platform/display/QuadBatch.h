// Many pictures as one object: what images looked like when they were added. For texts, tiles and skins.
#pragma once

#include <vector>

#include "platform/display/Gpu.h"
#include "platform/display/Image.h"

namespace platform {

class QuadBatch : public DisplayObject {
 public:
  void reset();
  void addImage(const Image& image);  // with its matrix, alpha, tint and smoothing
  int numQuads() const { return int(fQuads.size()); }

  // Moves the pictures where they are, for swarms: place(i, patch) changes the patch of each.
  template <class F>
  void arrange(F&& place) {
    for (size_t i = 0; i < fQuads.size(); ++i) place(i, fQuads[i].place);
    fBounds.reset();
    Changed();
  }

  void render(Painter& painter) override;

 protected:
  Rect ownBounds() const override;

 private:
  std::vector<GpuQuad> fQuads;
  std::vector<Ref<PixelPage>> fPages;
  mutable std::optional<Rect> fBounds;  // none after a change
};

}  // namespace platform
