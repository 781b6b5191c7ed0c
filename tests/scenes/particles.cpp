// The race's effects: a rocket's flame, smoke behind boots, and sparks that fly anew at every tap.
#include "platform/Runtime.h"
#include "platform/data/Bitmap.h"
#include "platform/display/ParticleSystem.h"
#include "platform/display/Quad.h"
#include "platform/display/Texture.h"
#include "platform/display/Touch.h"
#include "tests/scenes/Scene.h"

using namespace platform;

struct Effect {
  const char* id;
  Point at;
  const char* definition;
};
constexpr const char* kRocket =
    R"(<particles most="90" blending="add"><life value="0.5" variance="0.2"/><speed value="260" variance="60"/>
    <angle value="180" variance="9"/><size value="46" variance="14" end="8"/>
    <colour value="FFE08A" alpha="0.9" end="F2434F" endAlpha="0"/></particles>)";
constexpr const char* kSmoke =
    R"(<particles most="40" blending="normal"><life value="0.9" variance="0.3"/><speed value="60" variance="25"/>
    <angle value="165" variance="30"/><gravity value="-30"/><size value="18" variance="6" end="54"/>
    <colour value="FFFFFF" alpha="0.7" end="DDF1FB" endAlpha="0"/></particles>)";
constexpr const char* kSparks =
    R"(<particles most="70" blending="add"><life value="0.6" variance="0.25"/><speed value="150" variance="70"/>
    <angle value="90" variance="180"/><gravity value="160"/><size value="26" variance="10" end="6"/>
    <colour value="FFFFFF" alpha="1" end="FFC83C" endAlpha="0"/></particles>)";

static Ref<Texture> SoftDot() {
  constexpr int kSize = 32;
  Bitmap dot(kSize, kSize);
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const double far = std::hypot(x + 0.5 - kSize / 2, y + 0.5 - kSize / 2) / (kSize / 2);
      dot.row(y)[x] = uint32_t(255 * std::pow(std::max(0.0, 1 - far), 1.5)) << 24 | 0xFFFFFF;
    }
  return Make<Texture>(dot);
}

SCENE(particles) {
  root.addChild(Make<Quad>(4000, 4000, 0x24506B));
  const Ref<Texture> dot = SoftDot();
  const Effect effects[] = {
      {"rocket", {300, 150}, kRocket}, {"smoke", {300, 400}, kSmoke}, {"sparks", {580, 280}, kSparks}};
  for (const Effect& effect : effects) {
    const Ref<ParticleSystem> particles = Make<ParticleSystem>(*Xml::Parse(effect.definition), dot);
    particles->SetHelperId(effect.id);
    particles->emitter = effect.at;
    Runtime::Current().frames().add(particles);
    root.addChild(particles);
    particles->start();
    if (effect.id != std::string("sparks")) continue;
    root.Keep(root.onTouch.add([&root, particles](TouchEvent& event) {
      const Touch* touch = event.touchOn(root, TouchPhase::BEGAN);
      if (!touch) return;
      particles->emitter = touch->position(*particles);
      particles->start(0.3);
    }));
  }
}
