// How a race at a checkpoint has ended, and the pet that waits there for the winner. Without a race it offers
// only the pet, which was won before.
#pragma once

#include "larch/racerules/RaceOutcome.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class RaceScoreCheckPointScreen : public Screen {
 public:
  explicit RaceScoreCheckPointScreen(Ref<RaceLevel> level, Ref<RaceOutcome> race = nullptr)
      : fLevel(std::move(level)), fRace(std::move(race)) {}

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  void AddPet();
  void AddClose();
  void Claim();

  const Ref<RaceLevel> fLevel;
  const Ref<RaceOutcome> fRace;
  Ref<Button> fClaim;
};

}  // namespace larch
