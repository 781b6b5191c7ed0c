#include "ui/image/TiledImage.h"

namespace ui {

std::vector<CutImage::Stretch> TiledImage::Repeat(double length, double natural) const {
  std::vector<Stretch> tiles;
  const double size = natural * textureScale();
  for (int i = 0; size > 0 && i * size < length; ++i) {
    const double from = i * size, to = std::min(length, from + size);
    tiles.push_back({from, to, 0, (to - from) / size});
  }
  return tiles;
}

const Properties& TiledImage::Table() const {
  static const Properties t =
      Extend(CutImage::Table(), {Prop("texture", &TiledImage::texture, &TiledImage::setTexture)});
  return t;
}

}  // namespace ui
