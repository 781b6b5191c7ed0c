// Many pictures as one object: what images looked like when they were added. For texts, tiles and skins.
#pragma once

#include <vector>

#include "platform/display/Image.h"

namespace platform {

class QuadBatch : public DisplayObject {
 public:
  void reset();
  void addImage(const Image& image);  // with its matrix, alpha, tint and smoothing
  int numQuads() const { return int(fQuads.size()); }

  void render(Painter& painter) override;

 protected:
  Rect ownBounds() const override;

 private:
  struct Entry {
    Patch place;
    PagePart pixels;
    uint32_t page;
    uint32_t tint;
    float alpha;
    bool isSmooth;
  };
  std::vector<Entry> fQuads;
  std::vector<Ref<Page>> fPages;
  Rect fBounds;
};

}  // namespace platform
