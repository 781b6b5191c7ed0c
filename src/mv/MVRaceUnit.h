// A car in its lane, on wheels that turn as fast as it is.
#pragma once

#include "larch/races/RaceUnit.h"

namespace mv {

class MVRaceUnit : public larch::RaceUnit {
 public:
  using RaceUnit::RaceUnit;

  void Follow(const larch::RaceRunner& runner) override;

 protected:
  Shape GetShape() const override;
  void AddRunner() override;

 private:
  void AddWheel(int firstFrame);

  std::vector<util::Ref<larch::DynamicClip>> fWheels;
};

}  // namespace mv
