// A picture in memory, 32 bits a pixel, colours premultiplied by alpha. Copies share the pixels.
#pragma once

#include <cairo.h>

#include <utility>

#include "util/util.h"

namespace content {

using namespace util;

class Picture {
 public:
  Picture() = default;
  Picture(int width, int height);
  Picture(const Picture& other) : fSurface(cairo_surface_reference(other.fSurface)) {}
  Picture(Picture&& other) noexcept : fSurface(std::exchange(other.fSurface, nullptr)) {}
  Picture& operator=(Picture other) noexcept {
    std::swap(fSurface, other.fSurface);
    return *this;
  }
  ~Picture() { cairo_surface_destroy(fSurface); }

  explicit operator bool() const { return fSurface; }
  int Width() const { return cairo_image_surface_get_width(fSurface); }
  int Height() const { return cairo_image_surface_get_height(fSurface); }
  cairo_surface_t* Surface() const { return fSurface; }

  // After writing into rows call Changed(), before reading what cairo drew call Finish().
  uint32_t* Row(int y);
  const uint32_t* Row(int y) const { return const_cast<Picture*>(this)->Row(y); }
  void Changed() { cairo_surface_mark_dirty(fSurface); }

  Picture Copy() const;

 private:
  cairo_surface_t* fSurface = nullptr;
};

struct Box {
  double x = 0, y = 0, w = 0, h = 0;
  Box Inset(double by) const { return {x + by, y + by, w - 2 * by, h - 2 * by}; }
  double Right() const { return x + w; }
  double Bottom() const { return y + h; }
};

// The smallest box around all pixels that are not fully transparent.
Box VisibleBox(const Picture& picture);
// What is visible, in a picture of its own.
Picture Cut(const Picture& picture);

}  // namespace content
