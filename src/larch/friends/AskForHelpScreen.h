// A building that waits for friends: who has helped, and how the others are asked. When all have, the player
// finishes it here.
#pragma once

#include "larch/player/UniverseObject.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class AskForHelpScreen : public Screen {
 public:
  explicit AskForHelpScreen(Ref<UniverseObject> building) : fBuilding(std::move(building)) {}

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  bool IsReady() const { return fBuilding->State() == UniverseObject::STATE_WAITING_TO_FINALIZE; }
  void Act();

  const Ref<UniverseObject> fBuilding;
  Ref<List> fHelpers;
  Ref<Button> fAct;
};

}  // namespace larch
