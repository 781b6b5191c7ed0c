#include "platform/display/Painter.h"

#include <cstring>

#include "platform/display/Filter.h"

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
  try {
    if (object.fRare && object.fRare->filter)
      Ref(object.fRare->filter)->draw(*this, object);
    else
      object.render(*this);
  } catch (...) {  // all others are drawn, and this one tried again; the log hears of it once
    if (!std::exchange(object.fHasFailed, true))
      LogFailure(Log::LEVEL_ERROR, "Failed to draw " + ClassName(object) + ", error=", {});
  }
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

Rect Painter::visible() const {
  const PixelRect& clip = fEffects[fState.effects].clip;
  return fState.matrix.inverted().boundsOf(
      {double(clip.x), double(clip.y), double(clip.width), double(clip.height)});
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

static uint32_t Faded(uint32_t colour, float alpha) {
  if (alpha == 1) return colour;
  const uint32_t a = uint32_t(alpha * 256);
  return ((colour >> 8 & 0xFF00FF) * a & 0xFF00FF00) | ((colour & 0xFF00FF) * a >> 8 & 0xFF00FF);
}

void Painter::quad(const Texture& texture, const TexturePiece& piece, const Look& look) {
  if (!texture.canDraw()) return;
  const Patch patch(piece.left, piece.top, piece.right - piece.left, piece.bottom - piece.top);
  const uint32_t alpha = uint32_t(look.alpha * fState.alpha * 255 + 0.5f);
  Add(*texture.page(), piece.pixels, patch.in(fState.matrix), Premultiplied(alpha << 24 | look.rgb),
      look.isSmooth);
}

void Painter::quads(const std::vector<GpuQuad>& quads, const std::vector<Ref<PixelPage>>& pages) {
  const bool hasFree =
      std::any_of(pages.begin(), pages.end(), [](const Ref<PixelPage>& page) { return page->isFree(); });
  if (quads.size() >= kOwnCall && pages.size() <= DrawCall::kMostTextures && !hasFree) {
    Flush();
    NextCall();
    DrawCall& call = fCalls.back();
    call.matrix = fState.matrix;
    call.alpha = fState.alpha;
    for (const Ref<PixelPage>& page : pages) Bind(*page, call);
    Send(quads.data(), int(quads.size()));
    return;
  }
  for (const GpuQuad& quad : quads) {
    PixelPage& page = *pages[quad.texture];
    if (page.isFree()) continue;
    Add(page, quad.pixels, quad.place.in(fState.matrix), Faded(quad.colour, fState.alpha), quad.isSmooth);
  }
}

// Makes room for a quad, and gives its page a place among the textures of the present draw call or of a new
// one.
void Painter::Admit(PixelPage& page) {
  if (fNext == fEnd) {
    Flush();
    fQuads.resize(kMostQuads);
    fNext = fQuads.data();
    fEnd = fNext + kMostQuads;
    NextCall();
  }
  if (fState.effects != fCallEffects) {
    if (!(fEffects[fState.effects] == fCalls.back().effects)) NextCall();
    fCallEffects = fState.effects;
  }
  if (page.fDrawCall == fCallNumber) return;
  if (fCalls.back().textureCount == DrawCall::kMostTextures) NextCall();
  Bind(page, fCalls.back());
}

void Painter::Bind(PixelPage& page, DrawCall& call) {
  const GpuTexture& texture = page.on(*fGpu);
  const int unit = call.textureCount++;
  call.textures[size_t(unit)] = texture.id();
  call.sizes[size_t(2 * unit)] = float(texture.width());
  call.sizes[size_t(2 * unit + 1)] = float(texture.height());
  call.versions += page.version();
  page.fDrawCall = fCallNumber;
  page.fUnit = uint16_t(unit);
}

void Painter::NextCall() {
  const int at = fNext ? int(fNext - fQuads.data()) : 0;
  if (!fCalls.empty()) {
    fCalls.back().quads = at - fCalls.back().firstQuad;
    if (fCalls.back().quads == 0) fCalls.pop_back();
  }
  DrawCall& call = fCalls.emplace_back();
  call.effects = fEffects[fState.effects];
  call.firstQuad = at;
  fCallEffects = fState.effects;
  ++fCallNumber;
}

void Painter::Flush() {
  if (fNext) Send(fQuads.data(), int(fNext - fQuads.data()));
  fNext = fEnd = nullptr;
}

void Painter::Send(const GpuQuad* quads, int count) {
  fCalls.back().quads = count - fCalls.back().firstQuad;
  if (fIsTrial) {
    AddToFingerprint(quads, count);
  } else {
    fStatistics.drawCalls += int(fCalls.size());
    fStatistics.quads += count;
    fGpu->draw(quads, fCalls);
  }
  fCalls.clear();
}

void Painter::paint(const Target& target, std::optional<uint32_t> background, const Content& content) {
  Paint(target, background, content, false);
}

void Painter::Paint(const Target& target, std::optional<uint32_t> background, const Content& content,
                    bool isTrial) {
  if (!fGpu) return;
  Flush();
  const bool wasTrial = std::exchange(fIsTrial, isTrial);
  const size_t effects = fEffects.size();
  fEffects.push_back({PixelRect{0, 0, target.width, target.height}});
  const State formerState = std::exchange(fState, State{{}, 1, uint32_t(effects)});
  const Target formerTarget = std::exchange(fTarget, target);
  fGpu->setTarget(target.texture, target.width, target.height);
  if (background) fGpu->clear(Premultiplied(*background));

  Guard(Log::LEVEL_ERROR, "Drawing failed, error=", content);
  Flush();
  fIsTrial = wasTrial;
  fState = formerState;
  fEffects.resize(effects);
  fTarget = formerTarget;
  if (fTarget.width > 0) fGpu->setTarget(fTarget.texture, fTarget.width, fTarget.height);
}

uint64_t Painter::fingerprint(const Content& content) {
  Flush();
  const uint64_t outer = std::exchange(fFingerprint, fGpuNumber);
  Paint({nullptr, Texture::kMostPixels, Texture::kMostPixels}, {}, content, true);
  return std::exchange(fFingerprint, outer);
}

void Painter::AddToFingerprint(const GpuQuad* quads, int count) {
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
    add(call.matrix);
    add(call.alpha);
  }
  for (int i = 0; i < count; ++i) add(quads[i]);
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
    for (uint32_t *to = bitmap->row(y), *end = to + width; to < end; ++to) *to = Straight(Exchanged(*from++));
  return bitmap;
}

}  // namespace platform
