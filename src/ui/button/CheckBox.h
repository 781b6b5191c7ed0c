// A toggle for good. Its theme shows the check mark as an icon.
#pragma once

#include "ui/button/Button.h"

namespace ui {

class CheckBox : public Button {
 public:
  using Button::Button;
  void Construct() override {
    Button::Construct();
    Button::SetIsToggle(true);
  }
  void SetIsToggle(bool) override { throw std::logic_error("CheckBox IsToggle must always be true."); }
};

}  // namespace ui
