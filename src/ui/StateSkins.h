// Skins as a theme names them: textures, sets of slices and colours. The control gets a display object of the
// right kind, the one that it shows already where that will do.
#pragma once

#include "ui/StateValues.h"

namespace ui {

class StateSkins : public StateValues {
 public:
  Bag DisplayObjectProperties;  // set on the display object at every change of state

  void SetValueForState(const Var& value, const std::string& state, bool isSelected = false) override;
  Var UpdateValue(const UIControl& target, const std::string& state, const Var& present = {}) override;
};

}  // namespace ui
