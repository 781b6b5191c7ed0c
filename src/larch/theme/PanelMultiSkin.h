// The panel behind tiles and texts: white or cream, with a strip along its lower edge. Devices show a plain
// rounded frame instead.
//
//   Add(Make<PanelMultiSkin>(PanelMultiSkin::PANEL_MULTI_SKIN_CREME), {0, 0, 208, 225});
#pragma once

#include "ui/UIControl.h"

namespace larch {

using namespace util;
using ui::DisplayObject;

class PanelMultiSkin : public ui::UIControl {
 public:
  static constexpr int PANEL_MULTI_SKIN_WHITE = 1, PANEL_MULTI_SKIN_CREME = 2;
  explicit PanelMultiSkin(int colour = PANEL_MULTI_SKIN_WHITE) : fIsCreme(colour == PANEL_MULTI_SKIN_CREME) {}

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  const bool fIsCreme;
  Ref<DisplayObject> fBody, fLeft, fMiddle, fRight;  // the last three where there is a strip
};

}  // namespace larch
