#include "larch/races/MasteryControl.h"

#include "larch/parts/Particles.h"
#include "larch/racerules/RaceLevel.h"
#include "larch/sound/Audio.h"

namespace larch {

void MasteryControl::Initialize() {
  constexpr double kPitch = 47;
  SetSize(Scaled(WIDTH), Scaled(HEIGHT));
  Add(DynamicSprite::Get("ui", "icon-5stars-big-empty"))->setTouchable(false);
  for (int i = 0; i < RaceLevel::MOST_STARS; i++)
    fStars.push_back(Add(DynamicSprite::Get("ui", "star-filled-choose-pet"), {i * kPitch, 0}));
  fSparks = Add(MakeParticles(Particles::SPARKLER, 2));
}

void MasteryControl::SetStarsWithFX(int stars, std::function<void(const ui::Point&)> awarded) {
  if (stars == fCount) return;
  fAwarded = std::move(awarded);
  SetStars(stars);
}

void MasteryControl::Draw() {
  for (size_t i = 0; i < fStars.size(); i++) fStars[i]->setVisible(int(i) < fCount);
  if (fAwarded && fCount > 0) Celebrate();
}

void MasteryControl::Celebrate() {
  fSparks->start(0.3);
  core::SoundManager::GetInstance().PlaySound(Audio::ON_MASTERY_STAR_ACHIEVE);
  std::exchange(fAwarded, nullptr)(localToGlobal({0, 0}));
}

}  // namespace larch
