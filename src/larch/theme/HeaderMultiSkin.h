// The pink strip behind the title of a window, a little wider than the window itself.
#pragma once

#include "larch/theme/Textures.h"
#include "ui/UIControl.h"

namespace larch {

class HeaderMultiSkin : public ui::UIControl {
 protected:
  void Initialize() override {
    setTouchable(false);
    fStrip = Add(Make<ui::ThreeSliceImage>(Textures::HEADER_PINK_IMAGE_BG),
                 {core::SystemCore::IsMobile() ? -7.0 : -6.0});
  }
  void Draw() override { fStrip->setWidth(width() + Scaled(12)); }

 private:
  Ref<ui::ThreeSliceImage> fStrip;
};

}  // namespace larch
