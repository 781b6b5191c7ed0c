// A pet or a building site in a strip of small tiles: what a press does there is to feed the one and to
// finish the other for gems.
#pragma once

#include "assets/DynamicClip.h"
#include "larch/player/PlayerUnit.h"
#include "larch/player/UniverseObject.h"
#include "larch/theme/ScreenWords.h"
#include "ui/ProgressBar.h"

namespace larch {

class UnitTileRenderer : public ui::GenericItemRenderer {
 public:
  static constexpr double WIDTH = 118, HEIGHT = 136;
  void Construct() override;

 protected:
  void Initialize() override;
  void RenderItem() override;

 private:
  Ref<PlayerUnit> Pet() const { return As<PlayerUnit>(fData); }
  Ref<UniverseObject> Site() const;  // null for one that stands, or is gone
  void ShowPet(const Ref<PlayerUnit>& pet);
  void ShowSite();
  void Press();

  Ref<Label> fName, fLevel;
  Ref<assets::DynamicClip> fPet;
  Ref<DynamicSprite> fBuilding;
  Ref<DisplayObject> fLevelCircle, fBreeding, fClock;
  Ref<ui::ProgressBar> fProgress;
  Ref<Button> fFeed, fSpeedUp;
  Connection fLevelUp, fBuildingGoesOn;
};

}  // namespace larch
