// A car in its garage. It is parked, each on a place of its own.
#pragma once

#include "larch/world/Resident.h"

namespace mv {

class CarAtHome : public larch::Resident {
 public:
  using Resident::Resident;
  void Live(const larch::PlayerUnit& car, const larch::UniverseObject& home, size_t number) override;
};

}  // namespace mv
