// What happens with breeding, hatching and visits, for the parts of the screen that show it without knowing
// who makes it happen.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct Unit;
struct UniverseObject;

struct GlobalEvents {
  static GlobalEvents& Current() { return Context::Of<GlobalEvents>(); }

  Signal<const Ref<UniverseObject>&> OnBreedingBegun, OnBreedingComplete, OnBreedingFreed;  // and where
  Signal<> OnBreedingResultDisplayed;
  Signal<const Ref<Unit>&> OnUnitBeginHatch;
  Signal<> OnUnitCompleteHatch;
  Signal<> OnVisitChanged;  // the player sets out, or is home again
};

}  // namespace larch
