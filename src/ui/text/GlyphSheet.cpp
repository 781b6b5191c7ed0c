#include "ui/text/GlyphSheet.h"

#include "platform/data/Bitmap.h"

namespace ui {

using platform::Texture;

Ref<Texture> GlyphSheet::Add(const platform::Bitmap& picture) {
  const int width = picture.width(), height = picture.height();
  if (width > kSize || height > kSize) return Make<Texture>(picture);
  if (fX + width > kSize) {
    fX = 0;
    fY += fRowHeight;
    fRowHeight = 0;
  }
  if (!fPage || fY + height > kSize) {
    fPage = Make<Texture>(platform::Bitmap(kSize, kSize));
    fPage->source = "glyphs";
    fX = fY = fRowHeight = 0;
  }
  fPage->upload(picture, fX, fY);
  const Ref<Texture> added =
      Make<Texture>(fPage, platform::Rect{double(fX), double(fY), double(width), double(height)});
  fX += width;
  fRowHeight = std::max(fRowHeight, height);
  return added;
}

}  // namespace ui
