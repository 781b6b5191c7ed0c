// Repeats a texture over an area; the last column and row are cut.
#pragma once

#include "ui/image/CutImage.h"

namespace ui {

class TiledImage : public CutImage {
 public:
  explicit TiledImage(const Ref<Texture>& texture, double textureScale = 1) : CutImage(textureScale) {
    setTexture(texture);
  }

  const Ref<Texture>& texture() const { return fTexture; }
  void setTexture(const Ref<Texture>& texture) { Replace(fTexture, texture); }

  const Properties& Table() const override;

 protected:
  const Ref<Texture>& Whole() const override { return fTexture; }
  std::vector<Stretch> Columns() const override { return Repeat(width(), fTexture->width()); }
  std::vector<Stretch> Rows() const override { return Repeat(height(), fTexture->height()); }

 private:
  std::vector<Stretch> Repeat(double length, double natural) const;

  Ref<Texture> fTexture;
};

}  // namespace ui
