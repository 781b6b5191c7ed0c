#include "mv/MVTakePictureScreen.h"

#include "mv/MVTheme.h"

namespace mv {

using namespace larch;

constexpr int kPhotoView = 4, kPhotoSize = 5;  // a view of a car, and 512 pixels

void MVTakePictureScreen::Initialize() {
  TakePicturesScreen::Initialize();
  AddTool(4, LarchTheme::ICON_ROTATE_LEFT, [this] { fCanvas->RotateLeft(); });
  AddTool(3, LarchTheme::ICON_ROTATE_RIGHT, [this] { fCanvas->RotateRight(); });
}

Literal MVTakePictureScreen::RemoveIcon() const { return MVTheme::ICON_X; }

void MVTakePictureScreen::AddPet(const Ref<PlayerUnit>& car) {
  fCanvas->AddItem(car, car->GetGfxUrl(kPhotoView, kPhotoSize), "0000");
}

}  // namespace mv
