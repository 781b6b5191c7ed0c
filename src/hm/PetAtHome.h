// A pet in its building. It strolls from place to place on the ground there, and rests now and then; in a
// nursery it keeps to the place where it hatches. Unseen pets stand still.
#pragma once

#include "larch/world/Resident.h"

namespace hm {

using namespace util;

class PetAtHome : public larch::Resident {
 public:
  using Resident::Resident;
  void Construct() override;
  void Live(const larch::PlayerUnit& pet, const larch::UniverseObject& home, size_t number) override;
  void advanceTime(double seconds) override;

 private:
  void Stand(double seconds);
  void Walk();

  Places fPlaces;
  platform::Point fAt, fStep, fGoal;
  int fStepsLeft = 0;
  double fRest = 0;  // s
};

}  // namespace hm
