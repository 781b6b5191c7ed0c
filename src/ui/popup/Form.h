// The popup of a screen; see Screen::ShowAsForm().
#pragma once

#include "ui/popup/PopUpManager.h"
#include "ui/popup/Popup.h"

namespace ui {

class Form : public Popup {
 public:
  using Popup::Popup;
  void Show(bool isCentered = true) {
    PopUpManager::AddPopUp(RefTo(this), {.IsModal = false, .IsCentered = isCentered});
  }
  void ShowModal(bool isCentered = true) { PopUpManager::AddPopUp(RefTo(this), {.IsCentered = isCentered}); }

 protected:
  void Draw() override {
    Popup::Draw();
    FitToContent(54);
  }
};

}  // namespace ui
