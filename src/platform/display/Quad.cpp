#include "platform/display/Quad.h"

#include "platform/display/Painter.h"

namespace platform {

void Quad::setColour(uint32_t rgb) {
  if (fColour == rgb) return;
  fColour = rgb;
  Changed();
}

void Quad::SetNaturalSize(double width, double height) {
  fNaturalWidth = float(width);
  fNaturalHeight = float(height);
  Changed();
}

void Quad::render(Painter& painter) {
  TexturePiece piece = Texture::White()->piece();
  piece.right = fNaturalWidth;
  piece.bottom = fNaturalHeight;
  painter.quad(*Texture::White(), piece, {fColour});
}

const Properties& Quad::Table() const {
  static const Properties t =
      Extend(DisplayObject::Table(), {Prop("colour", &Quad::colour, &Quad::setColour)});
  return t;
}

}  // namespace platform
