// An image that keeps its two ends and stretches what lies between them, for bars and buttons. Across, it
// scales as a whole, and the ends keep their shape.
#pragma once

#include "ui/image/SliceImage.h"

namespace ui {

struct ThreeSliceTextures : Object {
  static constexpr Literal DIRECTION_HORIZONTAL = "horizontal", DIRECTION_VERTICAL = "vertical";

  // The sizes of the first region and of the one that stretches are written for the reference density.
  ThreeSliceTextures(Ref<Texture> whole, double first, double second,
                     std::string_view direction = "horizontal")
      : texture(std::move(whole)),
        firstRegionSize(first * SystemCore::AssetsScaleRatio()),
        secondRegionSize(second * SystemCore::AssetsScaleRatio()),
        isVertical(direction == DIRECTION_VERTICAL) {}

  const Ref<Texture> texture;
  const double firstRegionSize, secondRegionSize;
  const bool isVertical;
};

class ThreeSliceImage : public SliceImage<ThreeSliceTextures> {
 public:
  using SliceImage::SliceImage;

 protected:
  std::vector<Stretch> Columns() const override;
  std::vector<Stretch> Rows() const override;

 private:
  std::vector<Stretch> Along(double length, double whole, double scale) const;
};

}  // namespace ui
