#include "hm/HMTakePictureScreen.h"

#include <numeric>

namespace hm {

using namespace larch;

constexpr int kFirstPose = 14, kPoses = 6;  // views of a pet

class PosePetTileRenderer : public ui::GenericItemRenderer {
 protected:
  void Initialize() override { SetSize(Scaled(36), Scaled(44)); }
  void RenderItem() override {
    const std::string pose = "pose" + ToText(fData);
    SetHelperId(pose);
    SetIcon(Look::DEFAULT, DynamicSprite::Get("ui", pose));
  }
};

void HMTakePictureScreen::Initialize() {
  TakePicturesScreen::Initialize();
  AddTool(3, LarchTheme::ICON_ROTATE_LEFT, [this] { fCanvas->Flip(); });
  std::vector<int> poses(kPoses);
  std::iota(poses.begin(), poses.end(), kFirstPose);
  const Ref<List> list = Add(TileList<PosePetTileRenderer>(2), {12, 110, 36, kPoses * 46.});
  list->AutoResetSelected = true;
  Keep(list->OnChange.add(
      [this](List& list) { fCanvas->SetSelectedPose(ToInt32(ToNumber(list.SelectedItem()))); }));
  list->SetDataProvider(Make<ui::ListCollection>(poses));
}

void HMTakePictureScreen::AddPet(const Ref<PlayerUnit>& pet) {
  fCanvas->AddItem(pet, pet->GetGfxUrl(kFirstPose, Unit::SIZE_256x256));
}

}  // namespace hm
