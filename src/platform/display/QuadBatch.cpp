#include "platform/display/QuadBatch.h"

#include "platform/display/Page.h"
#include "platform/display/Painter.h"

namespace platform {

void QuadBatch::reset() {
  if (fQuads.empty()) return;
  fQuads.clear();
  fPages.clear();
  Changed();
}

void QuadBatch::addImage(const Image& image) {
  if (!image.texture()->canDraw()) return;
  const Ref<Page>& page = image.texture()->page();
  size_t at = fPages.size();
  while (at > 0 && fPages[at - 1] != page) --at;
  if (at == 0) {
    fPages.push_back(page);
    at = fPages.size();
  }
  const TexturePiece& p = image.fPiece;
  const Patch place(p.left, p.top, p.right - p.left, p.bottom - p.top);
  const Rect bounds = image.matrix().boundsOf(image.ownBounds());
  fBounds = fQuads.empty() ? bounds : fBounds.united(bounds);
  fQuads.push_back({place.in(image.matrix()), p.pixels, uint32_t(at - 1), image.colour(),
                    float(image.alpha()), image.fIsSmooth});
  Changed();
}

Rect QuadBatch::ownBounds() const { return fQuads.empty() ? Rect{} : fBounds; }

void QuadBatch::render(Painter& painter) {
  for (const Entry& quad : fQuads) {
    Page& page = *fPages[quad.page];
    if (!page.isFree())
      painter.quad(page, quad.pixels, quad.place.in(painter.matrix()),
                   {quad.tint, quad.alpha, quad.isSmooth});
  }
}

}  // namespace platform
