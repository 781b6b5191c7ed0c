#include "platform/display/ParticleSystem.h"

#include "platform/Runtime.h"
#include "platform/display/Painter.h"
#include "platform/display/Texture.h"

namespace platform {

constexpr double kShortestLife = 0.05;

static double Real(const Xml& element, std::string_view name, double otherwise) {
  const std::string* text = element.attribute(name);
  return text ? WholeReal(*text).value_or(otherwise) : otherwise;
}

static Xml Child(const Xml& definition, std::string_view name) {
  const std::vector<Xml> found = definition.all(name);
  return found.empty() ? Xml() : found.front();
}

double ParticleSystem::Pick(const Range& range) {
  return range.value + range.variance * (2 * double(fRandom()) / double(fRandom.max()) - 1);
}

ParticleSystem::Range ParticleSystem::ReadRange(const Xml& definition, std::string_view name) {
  const Xml element = Child(definition, name);
  const double value = Real(element, "value", 0);
  return {value, Real(element, "variance", 0), Real(element, "end", value)};
}

ParticleSystem::ParticleSystem(const Xml& definition, Ref<Texture> texture)
    : fTexture(std::move(texture)),
      fLife(ReadRange(definition, "life")),
      fSpeed(ReadRange(definition, "speed")),
      fAngle(ReadRange(definition, "angle")),
      fGravity(ReadRange(definition, "gravity")),
      fSize(ReadRange(definition, "size")),
      fMost(size_t(std::clamp(Real(definition, "most", 0), 0.0, 5000.0))) {
  const Xml colour = Child(definition, "colour");
  const auto read = [&](Shade& shade, std::string_view rgb, std::string_view alpha) {
    if (const std::string* text = colour.attribute(rgb)) {
      const uint32_t value = uint32_t(std::strtoul(text->c_str(), nullptr, 16));
      for (int i = 0; i < 3; ++i) shade.rgb[i] = int(value >> 8 * i & 255);
    }
    shade.alpha = std::clamp(Real(colour, alpha, shade.alpha), 0.0, 1.0);
  };
  read(fBirth, "value", "alpha");
  fDeath = fBirth;
  read(fDeath, "end", "endAlpha");
  if (const std::string* blending = definition.attribute("blending"); blending && *blending == "add")
    setBlendMode(BlendMode::ADD);
}

void ParticleSystem::Construct() {
  DisplayObject::Construct();
  setTouchable(false);
}

void ParticleSystem::DoDispose() {
  stop();
  Runtime::Current().frames().remove(*this);
  DisplayObject::DoDispose();
}

void ParticleSystem::start(double seconds) {
  fTimeLeft = seconds;
  fDue = 1;  // the first one flies at once
}

void ParticleSystem::Emit() {
  const double angle = Pick(fAngle) * M_PI / 180, speed = Pick(fSpeed);
  const double size = std::max(0.0, Pick(fSize));
  fParticles.push_back({emitter,
                        {speed * std::cos(angle), -speed * std::sin(angle)},
                        0,
                        std::max(kShortestLife, Pick(fLife)),
                        size,
                        fSize.end});
}

void ParticleSystem::advanceTime(double seconds) {
  if (fParticles.empty() && !isEmitting()) return;
  for (Particle& p : fParticles) {
    p.age += seconds;
    p.speed.y += fGravity.value * seconds;
    p.at.x += p.speed.x * seconds;
    p.at.y += p.speed.y * seconds;
  }
  std::erase_if(fParticles, [](const Particle& p) { return p.age >= p.life; });
  if (isEmitting()) {
    fDue += double(fMost) / std::max(kShortestLife, fLife.value) * std::min(seconds, fTimeLeft);
    for (; fDue >= 1; --fDue)
      if (fParticles.size() < fMost) Emit();
    fTimeLeft -= seconds;
  }
  Changed();
}

void ParticleSystem::render(Painter& painter) {
  const TexturePiece& whole = fTexture->piece();
  const double longest = std::max(fTexture->width(), fTexture->height());
  if (!(longest > 0)) return;
  for (const Particle& p : fParticles) {
    uint32_t rgb = 0;
    for (int i = 0; i < 3; ++i)
      rgb |= uint32_t(fBirth.rgb[i] + (fDeath.rgb[i] - fBirth.rgb[i]) * p.part()) << 8 * i;
    const double scale = p.sizeNow() / longest;
    const double x = p.at.x - fTexture->width() * scale / 2, y = p.at.y - fTexture->height() * scale / 2;
    TexturePiece piece = whole;
    piece.left = float(x + whole.left * scale);
    piece.right = float(x + whole.right * scale);
    piece.top = float(y + whole.top * scale);
    piece.bottom = float(y + whole.bottom * scale);
    const double alpha = fBirth.alpha + (fDeath.alpha - fBirth.alpha) * p.part();
    painter.quad(*fTexture, piece, {rgb, float(alpha)});
  }
}

Rect ParticleSystem::ownBounds() const {
  if (fParticles.empty()) return {emitter.x, emitter.y, 0, 0};
  const auto place = [](const Particle& p) {
    const double size = p.sizeNow();
    return Rect{p.at.x - size / 2, p.at.y - size / 2, size, size};
  };
  Rect all = place(fParticles.front());
  for (const Particle& p : fParticles) all = all.united(place(p));
  return all;
}

}  // namespace platform
