// The game's clouds of particles, by their names. They move as long as they live, and emit when started:
//
//   const Ref<ParticleSystem> sparks = ui::Add(*this, MakeParticles(Particles::SPARKLER), {45, 70});
//   sparks->start(0.3);
#pragma once

#include "platform/display/ParticleSystem.h"

namespace larch {

using namespace util;
using platform::ParticleSystem;

struct Particles {
  static constexpr Literal ROCKET = "rocket", SMOKE = "smoke", SPARKLER = "sparkler";
};

Ref<ParticleSystem> MakeParticles(Literal name, double scale = 1);

}  // namespace larch
