#include "ui/image/ThreeSliceImage.h"

namespace ui {

std::vector<CutImage::Stretch> ThreeSliceImage::Along(double length, double whole, double scale) const {
  const double first = textures()->firstRegionSize, last = whole - first - textures()->secondRegionSize;
  return Slice(length, whole, first, last, scale);
}

std::vector<CutImage::Stretch> ThreeSliceImage::Columns() const {
  if (textures()->isVertical) return {{0, width(), 0, 1}};
  return Along(width(), Whole()->width(), height() / Whole()->height());
}

std::vector<CutImage::Stretch> ThreeSliceImage::Rows() const {
  if (!textures()->isVertical) return {{0, height(), 0, 1}};
  return Along(height(), Whole()->height(), width() / Whole()->width());
}

}  // namespace ui
