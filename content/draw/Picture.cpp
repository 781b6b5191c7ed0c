#include "content/draw/Picture.h"

namespace content {

Picture::Picture(int width, int height)
    : fSurface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)) {
  if (cairo_surface_status(fSurface) != CAIRO_STATUS_SUCCESS)
    throw std::invalid_argument("no picture of " + std::to_string(width) + " x " + std::to_string(height));
}

uint32_t* Picture::Row(int y) {
  cairo_surface_flush(fSurface);
  return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(fSurface) +
                                     ptrdiff_t(y) * cairo_image_surface_get_stride(fSurface));
}

Picture Picture::Copy() const {
  Picture copy(Width(), Height());
  for (int y = 0; y < Height(); y++) std::copy_n(Row(y), Width(), copy.Row(y));
  copy.Changed();
  return copy;
}

Box VisibleBox(const Picture& picture) {
  int left = picture.Width(), top = picture.Height(), right = 0, bottom = 0;
  for (int y = 0; y < picture.Height(); y++) {
    const uint32_t* row = picture.Row(y);
    for (int x = 0; x < picture.Width(); x++) {
      if (row[x] >> 24 == 0) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  }
  if (right == 0) return {};
  return {double(left), double(top), double(right - left), double(bottom - top)};
}

Picture Cut(const Picture& picture) {
  const Box box = VisibleBox(picture);
  Picture cut(std::max(1, int(box.w)), std::max(1, int(box.h)));
  for (int y = 0; y < int(box.h); y++)
    std::copy_n(picture.Row(int(box.y) + y) + int(box.x), int(box.w), cut.Row(y));
  cut.Changed();
  return cut;
}

}  // namespace content
