// The bar of a selected thing: its name, its places with pets and work, and what can be done with it.
#pragma once

#include "larch/buildings/BuildingSlotData.h"
#include "larch/hud/Footer.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class BuildingOptionsUI : public UIControl, public IThingBar {
 public:
  void SetObject(const Ref<UniverseObject>& thing) override;

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  void InitializePicture();
  void InitializePlacing();
  void ShowWhetherBusy();
  void AddTool(double y, Literal name, int action, std::function<void()> press);

  Ref<UniverseObject> fThing;
  Ref<Button> fName;
  Ref<List> fSlots;
  Ref<DynamicSprite> fPicture;  // in a page alone, as the following
  Ref<Button> fRemove;
  std::vector<Ref<DisplayObject>> fTools;
};

}  // namespace larch
