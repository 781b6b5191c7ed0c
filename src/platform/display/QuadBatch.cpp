#include "platform/display/QuadBatch.h"

#include "platform/display/Painter.h"
#include "platform/display/PixelPage.h"

namespace platform {

void QuadBatch::reset() {
  if (fQuads.empty()) return;
  fQuads.clear();
  fPages.clear();
  fBounds.reset();
  Changed();
}

void QuadBatch::addImage(const Image& image) {
  if (!image.texture()->canDraw()) return;
  const Ref<PixelPage>& page = image.texture()->page();
  size_t at = fPages.size();
  while (at > 0 && fPages[at - 1] != page) --at;
  if (at == 0) {
    fPages.push_back(page);
    at = fPages.size();
  }
  const TexturePiece& p = image.fPiece;
  const Patch place(p.left, p.top, p.right - p.left, p.bottom - p.top);
  const uint32_t alpha = uint32_t(image.alpha() * 255 + 0.5);
  fQuads.push_back({place.in(image.matrix()), p.pixels, Premultiplied(alpha << 24 | image.colour()),
                    uint16_t(at - 1), image.fIsSmooth});
  fBounds.reset();
  Changed();
}

Rect QuadBatch::ownBounds() const {
  if (!fBounds) {
    fBounds = fQuads.empty() ? Rect{} : fQuads[0].place.bounds();
    for (const GpuQuad& quad : fQuads) fBounds = fBounds->united(quad.place.bounds());
  }
  return *fBounds;
}

void QuadBatch::render(Painter& painter) { painter.quads(fQuads, fPages); }

}  // namespace platform
