// The player chooses one of their pets to run, the fastest on this track first. Besides, the track, a pet
// that would suit it, and the rivals.
#pragma once

#include "larch/racerules/RaceLevel.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class ChoosePetToRaceScreen : public Screen {
 public:
  explicit ChoosePetToRaceScreen(Ref<RaceLevel> level) : fLevel(std::move(level)) {}

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  using Pets = std::vector<Ref<PlayerUnit>>;
  void AddTrack();
  void AddRivals(double top);
  void AddPets(double top, double height);
  Pets FastestFirst() const;
  void Race();

  Ref<RaceLevel> fLevel;
  Ref<List> fPets;
  Ref<Button> fRace;
};

}  // namespace larch
