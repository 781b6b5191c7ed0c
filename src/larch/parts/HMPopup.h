// The framed window in which the game shows nearly all of its screens. The theme gives it its frame, its
// title strip and its close button when it joins the stage.
//
// Screens are opened in it by Open(): see Window.h.
#pragma once

#include "ui/popup/Popup.h"

namespace larch {

using namespace util;

class HMPopup : public ui::Popup {
 public:
  using Popup::Popup;

 protected:
  void Draw() override;  // a screen smaller than the window shows all of it, smaller
};

}  // namespace larch
