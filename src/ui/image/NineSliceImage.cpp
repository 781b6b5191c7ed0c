#include "ui/image/NineSliceImage.h"

namespace ui {

std::vector<CutImage::Stretch> NineSliceImage::Columns() const {
  const Rect& grid = textures()->grid;
  const double whole = Whole()->width();
  return Slice(width(), whole, grid.x, whole - grid.right(), textureScale());
}

std::vector<CutImage::Stretch> NineSliceImage::Rows() const {
  const Rect& grid = textures()->grid;
  const double whole = Whole()->height();
  return Slice(height(), whole, grid.y, whole - grid.bottom(), textureScale());
}

}  // namespace ui
