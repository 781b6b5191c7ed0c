// The photo studio: the player puts pets in front of a background and shows the picture to friends. An
// edition says how its pets pose or turn.
#pragma once

#include "larch/friends/BackgroundCanvas.h"
#include "larch/market/OnlineScreen.h"

namespace larch {

class TakePicturesScreen : public OnlineScreen {
 public:
  void Construct() override;

 protected:
  void Initialize() override;
  void Draw() override;

  virtual Literal RemoveIcon() const { return LarchTheme::ICON_CLOSE_BIG; }
  virtual void AddPet(const Ref<PlayerUnit>& pet) = 0;  // on the canvas, by a picture that suits it
  Ref<Button> AddTool(int place, Literal icon, std::function<void()> act);

  Ref<BackgroundCanvas> fCanvas;

 private:
  void AddCanvas();
  void AddPets();
  void AddBackgrounds();
  void AddShare();
  void Share();

  Ref<DisplayObject> fHint;
  Ref<Label> fRoom;
  Ref<Button> fUpgrade, fShare;
  Ref<List> fPets;
};

}  // namespace larch
