#include "ui/image/CutImage.h"

#include "platform/display/Image.h"
#include "platform/display/Painter.h"

namespace ui {

using platform::TextureSmoothing;

void CutImage::readjustSize() {
  setWidth(Whole()->width() * fTextureScale);
  setHeight(Whole()->height() * fTextureScale);
}

std::string CutImage::smoothing() const {
  return fIsSmooth ? TextureSmoothing::BILINEAR : TextureSmoothing::NONE;
}
void CutImage::setSmoothing(const std::string& name) { Change(fIsSmooth, TextureSmoothing::IsSmooth(name)); }

std::vector<CutImage::Stretch> CutImage::Slice(double length, double whole, double first, double last,
                                               double scale) {
  const double missing = std::max(0.0, (first + last) * scale - length) / 2;
  const double begin = std::clamp(first * scale - missing, 0.0, length);
  const double end = std::clamp(length - last * scale + missing, begin, length);
  const double beginPart = first / whole, endPart = 1 - last / whole;
  return {{0, begin, 0, beginPart}, {begin, end, beginPart, endPart}, {end, length, endPart, 1}};
}

void CutImage::Cut() {
  fIsOld = false;
  fPieces.clear();
  const Texture& whole = *Whole();
  const std::vector<Stretch> columns = Columns();
  for (const Stretch& row : Rows()) {
    for (const Stretch& column : columns) {
      const double width = column.to - column.from, height = row.to - row.from;
      if (!(width > 0 && height > 0)) continue;
      platform::TexturePiece piece = whole.pieceOf(
          {column.partFrom, row.partFrom, column.partTo - column.partFrom, row.partTo - row.partFrom});
      const double scaleX = width / whole.width(), scaleY = height / whole.height();
      piece.left = float(column.from + piece.left * scaleX);
      piece.right = float(column.from + piece.right * scaleX);
      piece.top = float(row.from + piece.top * scaleY);
      piece.bottom = float(row.from + piece.bottom * scaleY);
      fPieces.push_back(piece);
    }
  }
}

void CutImage::render(platform::Painter& painter) {
  if (fIsOld) Cut();
  for (const platform::TexturePiece& piece : fPieces) painter.quad(*Whole(), piece, {fColour, 1, fIsSmooth});
}

const Properties& CutImage::Table() const {
  using C = CutImage;
  static const Properties t =
      Extend(DisplayObject::Table(),
             {Prop("textureScale", &C::textureScale, &C::setTextureScale),
              Prop("colour", &C::colour, &C::setColour), Prop("smoothing", &C::smoothing, &C::setSmoothing)});
  return t;
}

}  // namespace ui
