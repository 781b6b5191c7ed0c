// What the map tells of a level while the pointer rests on it: how far the player has come there, or what
// opens it; for a checkpoint, which pet can be won.
#pragma once

#include "larch/racerules/RaceLevel.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class RaceTrackCallout : public ui::UIControl {
 public:
  explicit RaceTrackCallout(Ref<RaceLevel> level) : fLevel(std::move(level)) {}

 protected:
  void Initialize() override;

 private:
  void ShowProgress();
  Ref<RaceLevel> fLevel;
};

class RaceTrackCheckPointCallout : public ui::UIControl {
 public:
  explicit RaceTrackCheckPointCallout(Ref<RaceLevel> level) : fLevel(std::move(level)) {}

 protected:
  void Initialize() override;

 private:
  Ref<RaceLevel> fLevel;
};

}  // namespace larch
