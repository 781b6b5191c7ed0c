// The pets of a special habitat side by side, each with what the player still has to do for it.
#pragma once

#include "larch/player/UniverseObject.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class SpecialPetMarketScreen : public Screen {
 public:
  explicit SpecialPetMarketScreen(Ref<UniverseObject> habitat) : fHabitat(std::move(habitat)) {}

 protected:
  void Initialize() override;

 private:
  const Ref<UniverseObject> fHabitat;
};

}  // namespace larch
