// Packs pictures onto pages, each cropped to what can be seen: on as few pages as it can, the last one as
// small as it can. Sides are powers of two from 32 up.
#pragma once

#include "assets/AtlasFrame.h"

namespace assets {

struct TexturePiece {
  Ref<Bitmap> Image;
  std::vector<AtlasFrame> Frames;  // in the order in which they were placed

  std::string AtlasData() const;     // the page's description, as ReadFrames() reads it
  std::string PropertyList() const;  // the same frames, as entries of a property list
};

struct MultiAtlasMaker {
  // Throws when a picture is larger than a page may be. `mostPixels`, of a page's side, is a power of two.
  static std::vector<TexturePiece> Pack(std::vector<AtlasImage> images, int mostPixels = 2048);
};

}  // namespace assets
