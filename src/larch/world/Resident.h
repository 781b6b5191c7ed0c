// A unit that lives in a building, as it is seen there: a pet that strolls, a car that is parked. Each
// edition has its own, see MakeResident in GameSettings.
#pragma once

#include "iso/IsoDisplay.h"
#include "larch/player/PlayerUnit.h"

namespace larch {

struct UniverseObject;

class Resident : public iso::IsoDisplay {
 public:
  explicit Resident(const PlayerUnit& unit) : IsoDisplay(Picture(unit), "") {}
  void Construct() override;

  // Tells how the unit looks by now and where it lives. `number` is its place among those who live there.
  virtual void Live(const PlayerUnit& unit, const UniverseObject& home, size_t number);

  // Where the pictures of units stand in a building, from its point; at least one.
  using Places = std::vector<platform::Point>;
  static Places PlacesIn(const UniverseObject& home);

 private:
  static std::string Picture(const PlayerUnit& unit);
};

}  // namespace larch
