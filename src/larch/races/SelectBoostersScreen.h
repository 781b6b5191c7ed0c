// What a pet takes along: one size of each kind of booster at most. The race has been paid for, so the only
// way on is to run it.
#pragma once

#include "larch/racerules/Booster.h"
#include "larch/racerules/RaceLevel.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class SelectBoostersScreen : public Screen {
 public:
  SelectBoostersScreen(Ref<RaceLevel> level, Ref<PlayerUnit> pet)
      : fLevel(std::move(level)), fPet(std::move(pet)) {}

  // What a tile shows: a booster, and whether it has been chosen.
  struct Choice : Object {
    explicit Choice(Ref<larch::Booster> b) : Booster(std::move(b)) {}
    const Ref<larch::Booster> Booster;
    bool IsSelected = false;
  };

 protected:
  void Initialize() override;

 private:
  void Choose(Choice& choice);
  void Begin();

  Ref<RaceLevel> fLevel;
  Ref<PlayerUnit> fPet;
  std::vector<Ref<Choice>> fChoices;
  Ref<List> fList;
};

}  // namespace larch
