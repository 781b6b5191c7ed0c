// A race to watch and to press in: the space bar or a finger, whenever the runner's mark meets a line.
//
// Its pictures come first, then a countdown, then RaceRun. What follows the race holds a RaceOutcome and
// knows nothing of this view, which stays behind the windows until the player goes back to the world.
#pragma once

#include "larch/racerules/RaceOutcome.h"
#include "larch/races/RaceScenery.h"
#include "larch/races/RaceUnit.h"
#include "ui/pointer/DynamicIndicator.h"
#include "ui/popup/Form.h"

namespace larch {

class RaceTrack : public platform::Sprite, public platform::Animatable {
 public:
  RaceTrack(const Ref<RaceLevel>& level, const Ref<PlayerUnit>& pet, const std::vector<int>& boosters);
  void Construct() override;

  const RaceRun& Run() const { return fRun; }
  void Press();

  void advanceTime(double seconds) override;

 protected:
  void DoDispose() override;

 private:
  void Arrange();
  void Load();
  void Wait();
  void AskToLoadAgain();
  void EndQuestion();
  void Begin();
  void AddSlingshot();
  void HandleSecond(int second);
  void Show();
  void ShowWhereToPress();
  void Say(const std::string& sign, double seconds);
  void Complete();
  void End();

  const Ref<RaceLevel> fLevel;
  RaceRun fRun;
  int fMissing = 0;         // pictures
  uint32_t fPatience = 0;   // a timer: then the player is asked
  bool fHasFailed = false;  // one of them
  Ref<RaceScenery> fScenery;
  std::vector<Ref<RaceUnit>> fUnits;
  std::vector<Ref<DynamicClip>> fSlingshot;
  Ref<platform::Sprite> fSign;
  Ref<ui::Form> fQuestion;                           // when pictures are missing
  std::vector<Ref<ui::DynamicIndicator>> fPointers;  // where to press, in the tutorial race
  double fPace = 1;                                  // of time, as it was last
  int fTicks = 0, fSignEnds = 0, fEnd = 0;           // since the countdown began; 0 for not yet
  int fLookAhead = 0;
  Ref<RaceOutcome> fOutcome;  // when it is over
};

}  // namespace larch
