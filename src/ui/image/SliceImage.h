// What the images that keep their ends or corners have in common: a set of textures that can be changed.
#pragma once

#include "ui/image/CutImage.h"

namespace ui {

template <class Textures>
class SliceImage : public CutImage {
 public:
  explicit SliceImage(const Ref<Textures>& textures, double textureScale = 1) : CutImage(textureScale) {
    setTextures(textures);
  }

  const Ref<Textures>& textures() const { return fTextures; }
  void setTextures(const Ref<Textures>& textures) { Replace(fTextures, textures); }  // the size stays

  const Properties& Table() const override {
    static const Properties t =
        Extend(CutImage::Table(), {Prop("textures", &SliceImage::textures, &SliceImage::setTextures)});
    return t;
  }

 protected:
  const Ref<Texture>& Whole() const override { return fTextures->texture; }

 private:
  Ref<Textures> fTextures;
};

}  // namespace ui
