// Pages of pixels that all fonts share, filled as texts need characters, so that a screen full of texts is
// drawn from one or two textures.
#pragma once

#include "platform/display/Texture.h"

namespace ui {

using namespace util;

class GlyphSheet {
 public:
  static GlyphSheet& Current() { return Context::Of<GlyphSheet>(); }

  Ref<platform::Texture> Add(const platform::Bitmap& picture);

 private:
  static constexpr int kSize = 512;
  Ref<platform::Texture> fPage;  // the one that has room
  int fX = 0, fY = 0, fRowHeight = 0;
};

}  // namespace ui
