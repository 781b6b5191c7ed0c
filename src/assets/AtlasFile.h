// Reads picture files and packages of pictures into atlases; works beside the turns, too.
#pragma once

#include "assets/BitmapAtlas.h"

namespace assets {

struct AtlasFileOptions {
  bool IsCropped = false;  // a single picture to what can be seen, so that it takes less memory
  double HitSampling = 0;  // see PixelHitArea; 0 = the rectangle alone is hit
};

// A package holds an atlas with its description, or pictures that are packed here and get the names "0000",
// "0001" …
platform::Result<Ref<BitmapAtlas>> ReadAtlas(const Bytes& file, const AtlasFileOptions& options);

}  // namespace assets
