// An image whose corners keep their size while its edges and its middle stretch.
#pragma once

#include "ui/image/SliceImage.h"

namespace ui {

struct NineSliceTextures : Object {
  NineSliceTextures(Ref<Texture> whole, const Rect& stretchable)
      : texture(std::move(whole)), grid(stretchable) {}
  const Ref<Texture> texture;
  const Rect grid;  // the part that stretches, in the texture's units
};

class NineSliceImage : public SliceImage<NineSliceTextures> {
 public:
  using SliceImage::SliceImage;

 protected:
  std::vector<Stretch> Columns() const override;
  std::vector<Stretch> Rows() const override;
};

}  // namespace ui
