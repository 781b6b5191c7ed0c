#include "mv/CarAtHome.h"

#include "larch/player/UniverseObject.h"
#include "larch/records/Building.h"

namespace mv {

void CarAtHome::Live(const larch::PlayerUnit& car, const larch::UniverseObject& home, size_t number) {
  Resident::Live(car, home, number);
  SetOffset(PlacesIn(home).at(number));
  // As drawn cars look to the lower left. In a design studio they stand the other way round.
  const bool isStudio = home.BuildingRef()->BuildingCategoryId == larch::BuildingCategory::BREEDING;
  SetIsMirrored(home.IsFlipped == isStudio);
  Pause(0);
}

}  // namespace mv
