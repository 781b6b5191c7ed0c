// The lab: all pets with more than one element. For a price it finds out which parents have a kind most
// often, and from there one goes straight to the breeding garden.
#pragma once

#include "larch/parts/UnitElementControl.h"
#include "larch/records/Unit.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

class UnitChroniclesScreen : public Screen {
 protected:
  void Initialize() override;
  void Draw() override;

 private:
  void AddPets();
  void AddDetails();
  void AddRecipes();
  void ShowPets();
  void Research();

  Ref<Unit> fShown;  // null until one is chosen; it stays when the list leaves it out
  Ref<List> fPets, fRecipes;
  Ref<Button> fHasOwned, fResearch;
  Ref<Label> fPrompt, fName, fDescription, fInfo;
  Ref<DynamicSprite> fPicture;
  Ref<UnitElementControl> fElements;
  std::vector<Ref<DisplayObject>> fPanel, fFrame;  // of the pet, and of its recipes
};

}  // namespace larch
