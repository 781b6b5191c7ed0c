#include "larch/races/RaceUnit.h"

#include "core/SystemCore.h"
#include "larch/racerules/Booster.h"
#include "larch/records/ContentUrl.h"
#include "larch/records/GameSettings.h"
#include "larch/records/Growth.h"
#include "larch/sound/Audio.h"
#include "ui/At.h"

namespace larch {

using core::SystemCore;
using platform::Sprite;

std::string RaceUnit::PictureUrl(const PlayerUnit& pet) {
  return pet.GetGfxUrl(Settings().UnitViewRun, Settings().UnitViewRunSize);
}

RaceUnit::Shape RaceUnit::GetShape() const {
  return {.body = -212,
          .boosters = {0, -212},
          .rocket = {62, -66},
          .smoke = {72, 26},
          .sparks = {90, -72},
          .sparkName = Particles::SPARKLER,
          .sparkScale = 2,
          .sparkTime = 0.5};
}

void RaceUnit::Construct() {
  Sprite::Construct();
  AddRunner();
  for (const int id : fBoosters) {
    if (id > Booster::LARGE_WING_BOOTS) continue;  // slingshots stay behind
    const auto clip = AddClip(
        ContentUrl("!r/" + Booster::Get(id)->GetRaceAtlasUrl(fPet->Level() >= Growth::HIGHEST_LEVEL)));
    ui::Place(*clip, {GetShape().boosters.x, GetShape().boosters.y});
    if (id >= Booster::SMALL_WING_BOOTS) AddParticles(Particles::SMOKE, GetShape().smoke)->start();
  }
}

Ref<DynamicClip> RaceUnit::AddClip(const std::string& url, const std::string& frames) {
  fClips.push_back(ui::Add(*this, Make<DynamicClip>(url, frames), {0, GetShape().body}));
  return fClips.back();
}
Ref<ParticleSystem> RaceUnit::AddParticles(Literal name, const platform::Point& at, double scale) {
  return ui::Add(*this, MakeParticles(name, scale), {at.x, at.y});
}

void RaceUnit::Run() {
  for (const Ref<DynamicClip>& clip : fClips) clip->Repeat();
}

void RaceUnit::Follow(const RaceRunner& runner) {
  constexpr int kUsual = 12, kFlying = 18;  // pictures a second
  setX(SystemCore::Scaled(runner.X()));
  if (runner.IsRocketBurning() == (fFlame != nullptr)) return;
  const auto rocket =
      core::SoundManager::GetInstance().GetSoundItem(std::string(Audio::ON_BOOSTER_ROCKET_ACTIVATE));
  if (fFlame) {
    std::exchange(fFlame, nullptr)->dispose();
    if (rocket) rocket->Destroy();
  } else {
    fFlame = AddParticles(Particles::ROCKET, GetShape().rocket);
    fFlame->start();
    if (rocket) rocket->Play();
  }
  for (const Ref<DynamicClip>& clip : fClips) clip->SetFPS(fFlame ? kFlying : kUsual);
}

void RaceUnit::Spark(double boost) {
  const Shape shape = GetShape();
  if (!fSparks) fSparks = AddParticles(shape.sparkName, shape.sparks, shape.sparkScale);
  fSparks->start(boost * shape.sparkTime);
}

}  // namespace larch
