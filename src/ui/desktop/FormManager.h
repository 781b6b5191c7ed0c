// Darkens the game behind modal windows, and finds the window around a part of it.
#pragma once

#include "ui/popup/Form.h"

namespace ui {

class FormManager {
 public:
  explicit FormManager(OverlayMaker overlayFactory = nullptr);

  static Ref<Form> FindParentForm(const DisplayObject& target) { return FindParentWindow<Form>(target); }
  static bool CloseParentForm(const DisplayObject& target);  // gives whether there was one
  static std::string GetFormHelperId(const Ref<DisplayObject>& form) { return form ? form->HelperId() : ""; }
  static std::string GetFormDataId(const Ref<DisplayObject>& form) { return form ? form->DataId() : ""; }
};

}  // namespace ui
