#include "platform/display/Filter.h"

#include "platform/display/RenderTexture.h"

namespace platform {

void SaturationFilter::draw(Painter& painter, DisplayObject& object) {
  painter.setSaturation(float(fSaturation));
  object.render(painter);
}

struct GlowFilter::Kept : Object {
  Ref<RenderTexture> glow;
  TexturePiece place;  // around the object, in its space
  double onScreen = 0;
  uint64_t fingerprint = 0;
};

void GlowFilter::draw(Painter& painter, DisplayObject& object) {
  Ref<Kept> kept = As<Kept>(object.keptByFilter());
  if (!kept) object.keptByFilter() = kept = Make<Kept>();
  Refresh(*kept, painter, object);
  if (kept->glow) painter.quad(*kept->glow, kept->place, {});
  object.render(painter);
}

// The picture's pixels are as large as those of the screen, but for the resolution; it grows and shrinks with
// the object until they are twice off. Inside of another glow it is the one that the window shows.
void GlowFilter::Refresh(Kept& kept, Painter& painter, DisplayObject& object) const {
  const Rect content = object.getBounds(&object);
  const Matrix& m = painter.matrix();
  if (painter.isForWindow() || !kept.glow)
    kept.onScreen = std::exp2(std::round(std::log2(std::hypot(m.a, m.b)))) * fResolution;
  const double reach = 2 * fBlur + 1;  // in pixels of the picture
  const double longest = std::max(content.width, content.height);
  if (!(longest > 0) || !(kept.onScreen > 0)) {
    kept.glow = nullptr;
    return;
  }
  const double scale = std::min(kept.onScreen, (Texture::kMostPixels - 2 * reach - 1) / longest);
  const Matrix matrix{scale, 0, 0, scale, reach - content.x * scale, reach - content.y * scale};
  const auto show = [&] {
    painter.setMatrix(matrix);
    object.render(painter);
  };
  const uint64_t fingerprint = painter.fingerprint(show);
  if (!kept.glow || kept.fingerprint != fingerprint) {
    kept.fingerprint = fingerprint;
    Paint(kept, *painter.gpu(), std::ceil(content.width * scale + 2 * reach),
          std::ceil(content.height * scale + 2 * reach), show);
  }
  kept.place = kept.glow->piece();
  const auto inObject = [&](float& x, float& y) {
    x = float((x - matrix.tx) / scale);
    y = float((y - matrix.ty) / scale);
  };
  inObject(kept.place.left, kept.place.top);
  inObject(kept.place.right, kept.place.bottom);
}

void GlowFilter::Paint(Kept& kept, Gpu& gpu, double width, double height,
                       const std::function<void()>& show) const {
  kept.glow = Make<RenderTexture>(width, height);
  const Ref<RenderTexture> passing = Make<RenderTexture>(width, height);
  kept.glow->paint(0, show);
  passing->paint({}, [&] { gpu.blur(kept.glow->onGpu(), {.x = float(2 * fBlur)}); });
  kept.glow->paint({}, [&] {
    gpu.blur(passing->onGpu(), {.y = float(2 * fBlur), .rgb = fColour, .strength = float(fAlpha)});
  });
}

}  // namespace platform
