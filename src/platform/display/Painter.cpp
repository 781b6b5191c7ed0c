#include "platform/display/Painter.h"

#include <cstring>

#include "platform/display/Filter.h"
#include "platform/display/Page.h"

namespace platform {

void Painter::setGpu(Ref<Gpu> gpu) {
  fGpu = std::move(gpu);
  ++fGpuNumber;
  DisplayObject::Changed();
  if (fGpu) onGpu.dispatch();
}

void Painter::draw(DisplayObject& object) {
  if (!object.fVisible || object.fAlpha <= 0) return;
  const State former = fState;
  fState.matrix = object.matrix() * former.matrix;
  fState.alpha *= object.fAlpha;
  if (object.fBlendMode != BlendMode::NORMAL) {
    Effects effects = fEffects[fState.effects];
    effects.blend = object.fBlendMode;
    SetEffects(effects);
  }
  if (object.fFilter)
    object.fFilter->draw(*this, object);
  else
    object.render(*this);
  fState = former;
}

void Painter::move(double dx, double dy) {
  fState.matrix.tx += dx;
  fState.matrix.ty += dy;
}

void Painter::snapToPixels() {
  fState.matrix.tx = RoundHalfUp(fState.matrix.tx);
  fState.matrix.ty = RoundHalfUp(fState.matrix.ty);
}

void Painter::clip(const Rect& rect) {
  const Rect r = fState.matrix.boundsOf(rect);
  Effects effects = fEffects[fState.effects];
  PixelRect& clip = effects.clip;
  const auto cut = [](double edge, int from, int length) {
    return int(std::clamp<double>(RoundHalfUp(edge), from, from + length));
  };
  const int left = cut(r.x, clip.x, clip.width), right = cut(r.right(), clip.x, clip.width);
  const int top = cut(r.y, clip.y, clip.height), bottom = cut(r.bottom(), clip.y, clip.height);
  clip = left < right && top < bottom ? PixelRect{left, top, right - left, bottom - top} : PixelRect{};
  SetEffects(effects);
}

void Painter::setSaturation(float saturation) {
  Effects effects = fEffects[fState.effects];
  effects.saturation = saturation;
  SetEffects(effects);
}

void Painter::SetEffects(const Effects& effects) {
  if (effects == fEffects[fState.effects]) return;
  fState.effects = uint32_t(fEffects.size());
  fEffects.push_back(effects);
}

void Painter::quad(const Texture& texture, const TexturePiece& piece, const Look& look) {
  if (!texture.canDraw()) return;
  const Patch patch(piece.left, piece.top, piece.right - piece.left, piece.bottom - piece.top);
  quad(*texture.page(), piece.pixels, patch.in(fState.matrix), look);
}

void Painter::quad(Page& page, const PagePart& pixels, const Patch& place, const Look& look) {
  if (fNext == fEnd) Reserve();
  if (page.fDrawCall != fCallNumber || fState.effects != fCallEffects) Join(page);
  const uint16_t u = page.fUnitU, v = uint16_t(page.fUnitV | (look.isSmooth ? 0 : 0x8000));
  const uint32_t colour = Premultiplied(uint32_t(look.alpha * fState.alpha * 255 + 0.5f) << 24 | look.rgb);
  const uint16_t u0 = pixels.u0 | u, u1 = pixels.u1 | u, v0 = pixels.v0 | v, v1 = pixels.v1 | v;
  const Patch& p = place;
  fNext[0] = {p.x, p.y, u0, v0, colour};
  fNext[1] = {p.x + p.rightX, p.y + p.rightY, u1, v0, colour};
  fNext[2] = {p.x + p.rightX + p.downX, p.y + p.rightY + p.downY, u1, v1, colour};
  fNext[3] = {p.x + p.downX, p.y + p.downY, u0, v1, colour};
  fNext += 4;
}

// Gives the page a place among the textures of the present draw call, or of a new one.
void Painter::Join(Page& page) {
  if (fState.effects != fCallEffects) {
    if (!(fEffects[fState.effects] == fCalls.back().effects)) NextCall();
    fCallEffects = fState.effects;
    if (page.fDrawCall == fCallNumber) return;
  }
  if (fCalls.back().textureCount == DrawCall::kMostTextures) NextCall();
  const GpuTexture& texture = page.on(*fGpu);
  DrawCall& call = fCalls.back();
  const int unit = call.textureCount++;
  call.textures[size_t(unit)] = texture.id();
  call.sizes[size_t(2 * unit)] = float(texture.width());
  call.sizes[size_t(2 * unit + 1)] = float(texture.height());
  call.versions += page.version();
  page.fDrawCall = fCallNumber;
  page.fUnitU = uint16_t((unit & 3) << 14);
  page.fUnitV = uint16_t((unit >> 2) << 14);
}

void Painter::CloseCall() {
  if (fCalls.empty()) return;
  DrawCall& last = fCalls.back();
  last.quads = int(fNext - fFirst) / 4 - last.firstQuad;
  if (last.quads == 0) fCalls.pop_back();
}

void Painter::NextCall() {
  CloseCall();
  DrawCall& call = fCalls.emplace_back();
  call.effects = fEffects[fState.effects];
  call.firstQuad = int(fNext - fFirst) / 4;
  fCallEffects = fState.effects;
  ++fCallNumber;
}

void Painter::Reserve() {
  Flush();
  fFirst = fNext = fIsTrial ? fTrial.data() : fGpu->reserve();
  fEnd = fFirst + 4 * Gpu::kMostQuads;
  NextCall();
}

void Painter::Flush() {
  if (!fFirst) return;
  CloseCall();
  if (fIsTrial) {
    AddToFingerprint();
  } else {
    fStatistics.drawCalls += int(fCalls.size());
    fStatistics.quads += int(fNext - fFirst) / 4;
    fGpu->draw(fCalls);
  }
  fCalls.clear();
  fFirst = fNext = fEnd = nullptr;
}

void Painter::paint(const Target& target, std::optional<uint32_t> background, const Content& content) {
  if (!fGpu) return;
  Flush();
  const size_t effects = fEffects.size();
  fEffects.push_back({PixelRect{0, 0, target.width, target.height}});
  const State formerState = std::exchange(fState, State{{}, 1, uint32_t(effects)});
  const Target formerTarget = std::exchange(fTarget, target);
  fGpu->setTarget(target.texture, target.width, target.height);
  if (background) fGpu->clear(Premultiplied(*background));

  Guard(Log::LEVEL_ERROR, "Drawing failed, error=", content);
  Flush();
  fState = formerState;
  fEffects.resize(effects);
  fTarget = formerTarget;
  if (fTarget.width > 0) fGpu->setTarget(fTarget.texture, fTarget.width, fTarget.height);
}

uint64_t Painter::fingerprint(const Content& content) {
  Flush();
  fTrial.resize(4 * Gpu::kMostQuads);
  fIsTrial = true;
  fFingerprint = fGpuNumber;
  paint({nullptr, Texture::kMostPixels, Texture::kMostPixels}, {}, content);
  fIsTrial = false;
  return fFingerprint;
}

void Painter::AddToFingerprint() {
  const auto add = [this](const auto& value) {
    static_assert(sizeof value % 4 == 0);
    uint32_t words[sizeof value / 4];
    std::memcpy(words, &value, sizeof value);
    for (const uint32_t word : words) fFingerprint = (fFingerprint ^ word) * 0x9E3779B97F4A7C15u + 1;
  };
  for (const DrawCall& call : fCalls) {
    add(call.quads);
    add(call.effects.clip);
    add(call.effects.saturation);
    add(int(call.effects.blend));
    add(call.textures);
    add(call.versions);
  }
  for (const Vertex* v = fFirst; v < fNext; ++v) add(*v);
}

static uint32_t Straight(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24;
  if (alpha == 0) return 0;
  const auto channel = [&](int shift) {
    return std::min(((pixel >> shift & 255) * 255 + alpha / 2) / alpha, 255u);
  };
  return alpha << 24 | channel(0) << 16 | channel(8) << 8 | channel(16);
}

Ref<Bitmap> Painter::picture(int width, int height, uint32_t background, const Content& content) {
  Ref<Bitmap> bitmap = Make<Bitmap>(width, height);
  if (!fGpu) return bitmap;
  const GpuTexture texture(*fGpu, width, height);
  std::vector<uint32_t> pixels(bitmap->pixels().size());
  paint({&texture, width, height}, background, [&] {
    content();
    Flush();
    fGpu->read(width, height, pixels.data());
  });
  const uint32_t* from = pixels.data();
  for (int y = 0; y < height; ++y)
    for (uint32_t *to = bitmap->row(y), *end = to + width; to < end; ++to) *to = Straight(*from++);
  return bitmap;
}

}  // namespace platform
