#include "ui/image/ImageRect.h"

#include "platform/display/Painter.h"

namespace ui {

void ImageRect::setSnapToPixels(bool value) {
  fSnapToPixels = value;
  Changed();
}

void ImageRect::setScrollRect(std::optional<Rect> rect) {
  fScrollRect = rect;
  Changed();
}

Rect ImageRect::ownBounds() const {
  return fScrollRect ? Rect{0, 0, fScrollRect->width, fScrollRect->height} : Image::ownBounds();
}

void ImageRect::render(platform::Painter& painter) {
  if (fSnapToPixels) painter.snapToPixels();
  if (fScrollRect) {
    painter.clip(ownBounds());
    painter.setMatrix(platform::Matrix{1, 0, 0, 1, -fScrollRect->x, -fScrollRect->y} * painter.matrix());
  }
  Image::render(painter);
}

}  // namespace ui
