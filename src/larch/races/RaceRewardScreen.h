// The first three of a race are congratulated, and collect their reward. Then the player reads the results.
#pragma once

#include "larch/racerules/RaceOutcome.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class RaceRewardScreen : public Screen {
 public:
  explicit RaceRewardScreen(Ref<RaceOutcome> race) : fRace(std::move(race)) {}

 protected:
  void Initialize() override;

 private:
  void Collect();
  void GoOn();

  const Ref<RaceOutcome> fRace;
  Ref<Button> fCollect, fLeave;
};

}  // namespace larch
