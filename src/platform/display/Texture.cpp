#include "platform/display/Texture.h"

#include "platform/data/Bitmap.h"
#include "platform/display/Painter.h"

namespace platform {

Texture::Texture(const Bitmap& bitmap, double scale)
    : Texture(Make<PixelPage>(bitmap), bitmap.width() / scale, bitmap.height() / scale, scale) {}

Texture::Texture(Ref<PixelPage> page, double width, double height, double scale)
    : fPage(std::move(page)), fRegion{0, 0, width, height}, fScale(scale), fOwnsPage(true) {
  fDensity = {fPage->width() / width, fPage->height() / height};
  Measure();
}

Texture::Texture(const Ref<Texture>& parent, std::optional<Rect> region, std::optional<Rect> frame)
    : fPage(parent->fPage),
      fRegion(parent->fRegion),
      fFrame(frame),
      fScale(parent->fScale),
      fDensity(parent->fDensity),
      fOwnsPage(false) {
  if (region) fRegion = {fRegion.x + region->x, fRegion.y + region->y, region->width, region->height};
  Measure();
}

// What lies outside the page is not there.
void Texture::Measure() {
  const auto quarters = [](double units, double density, int length) {
    return uint16_t(std::clamp(units * density * 4 + 0.5, 0.0, length * 4.0));
  };
  const double left = fFrame ? -fFrame->x : 0, top = fFrame ? -fFrame->y : 0;
  fPiece.left = float(left);
  fPiece.top = float(top);
  fPiece.right = float(left + fRegion.width);
  fPiece.bottom = float(top + fRegion.height);
  fPiece.pixels = {quarters(fRegion.x, fDensity.x, fPage->width()),
                   quarters(fRegion.y, fDensity.y, fPage->height()),
                   quarters(fRegion.right(), fDensity.x, fPage->width()),
                   quarters(fRegion.bottom(), fDensity.y, fPage->height())};
}

struct Span {
  float from, to;
  uint16_t first, last;
};

// The part [begin, end] of a length, stretched over all of it.
static Span Cut(const Span& whole, double begin, double end, double length) {
  const double from = std::max<double>(whole.from, begin), to = std::min<double>(whole.to, end);
  if (!(to > from)) return {};
  const auto at = [&](double v) {
    return uint16_t(whole.first + (v - whole.from) / (whole.to - whole.from) * (whole.last - whole.first) +
                    0.5);
  };
  const double stretch = length / (end - begin);
  return {float((from - begin) * stretch), float((to - begin) * stretch), at(from), at(to)};
}

TexturePiece Texture::pieceOf(const Rect& part) const {
  const TexturePiece& p = fPiece;
  const PagePart& pixels = p.pixels;
  const double w = width(), h = height();
  const Span x = Cut({p.left, p.right, pixels.u0, pixels.u1}, part.x * w, part.right() * w, w);
  const Span y = Cut({p.top, p.bottom, pixels.v0, pixels.v1}, part.y * h, part.bottom() * h, h);
  return {x.from, y.from, x.to, y.to, {x.first, y.first, x.last, y.last}};
}

int Texture::nativeWidth() const { return int(fRegion.width * fDensity.x + 0.5); }
int Texture::nativeHeight() const { return int(fRegion.height * fDensity.y + 0.5); }

void Texture::upload(const Bitmap& bitmap) { fPage->setPixels(bitmap); }
void Texture::upload(const Bitmap& part, int x, int y) { fPage->setPixels(part, x, y); }

Ref<Bitmap> Texture::picture() const {
  const int w = fPage->width(), h = fPage->height();
  const std::vector<uint32_t>& pixels = fPage->pixels();
  if (pixels.empty()) {
    Painter& painter = Painter::Current();
    const GpuQuad whole{
        Patch(0, 0, float(w), float(h)), {0, 0, uint16_t(4 * w), uint16_t(4 * h)}, 0xFFFFFFFF};
    return painter.picture(w, h, 0, [&] { painter.quads({whole}, {fPage}); });
  }
  const Ref<Bitmap> copy = Make<Bitmap>(w, h);
  std::transform(pixels.begin(), pixels.end(), copy->row(0),
                 [](uint32_t pixel) { return Straight(Exchanged(pixel)); });
  return copy;
}

bool Texture::canDraw() const { return !isDisposed() && !fPage->isFree(); }

void Texture::DoDispose() {
  if (fOwnsPage) fPage->free();
}

namespace {
struct SharedTextures {
  Ref<Texture> empty, white;
};
Ref<Texture> Shared(Ref<Texture> SharedTextures::*which, uint32_t colour) {
  Ref<Texture>& texture = Context::Of<SharedTextures>().*which;
  if (!texture || !texture->canDraw()) texture = Make<Texture>(Bitmap(1, 1, colour));
  return texture;
}
}  // namespace

Ref<Texture> Texture::Empty() { return Shared(&SharedTextures::empty, 0); }
Ref<Texture> Texture::White() { return Shared(&SharedTextures::white, 0xFFFFFFFF); }

Ref<Texture> Texture::Circle(int radius) {
  Bitmap bitmap(2 * radius, 2 * radius);
  for (int y = 0; y < 2 * radius; ++y)
    for (int x = 0; x < 2 * radius; ++x) {
      const double inside = radius - std::hypot(x + 0.5 - radius, y + 0.5 - radius) + 0.5;
      bitmap.row(y)[x] = uint32_t(std::clamp(inside, 0.0, 1.0) * 255 + 0.5) << 24 | 0xFFFFFF;
    }
  return Make<Texture>(bitmap);
}

}  // namespace platform
