#include "platform/display/Image.h"

#include "platform/display/Painter.h"

namespace platform {

bool TextureSmoothing::IsSmooth(std::string_view name) {
  if (name != BILINEAR && name != NONE)
    throw std::invalid_argument("Invalid smoothing mode: " + std::string(name));
  return name == BILINEAR;
}

Image::Image(const Ref<Texture>& texture)
    : Quad(texture->width(), texture->height()), fTexture(texture), fPiece(texture->piece()) {}

void Image::setTexture(const Ref<Texture>& texture) {
  if (fTexture == texture) return;
  SetNaturalSize(texture->width(), texture->height());
  fTexture = texture;
  fPiece = texture->piece();
}

void Image::readjustSize() {
  setScaleX(1);
  setScaleY(1);
}

void Image::setSmoothing(const std::string& name) {
  fIsSmooth = TextureSmoothing::IsSmooth(name);
  Changed();
}

void Image::render(Painter& painter) { painter.quad(*fTexture, fPiece, {colour(), 1, fIsSmooth}); }

const Properties& Image::Table() const {
  static const Properties t =
      Extend(Quad::Table(), {Prop("texture", &Image::texture, &Image::setTexture),
                             Prop("smoothing", &Image::smoothing, &Image::setSmoothing)});
  return t;
}

}  // namespace platform
