// What a control shows in each of its states: skins, icons, properties of its label.
//
// A selected toggle takes the state's selected value, else the default selected one, else the default; others
// take the state's value, else the default. The value of another state is never taken, and none, 0 and ""
// count as missing.
#pragma once

#include <map>

#include "ui/UIControl.h"

namespace ui {

class StateValues : public Object {
 public:
  Var DefaultValue, DefaultSelectedValue;

  virtual void SetValueForState(const Var& value, const std::string& state, bool isSelected = false);
  Var GetValueForState(const std::string& state, bool isSelected = false) const;
  Var ClearValueForState(const std::string& state, bool isSelected = false);  // gives what was there

  // `present` is what the control shows now.
  virtual Var UpdateValue(const UIControl& target, const std::string& state, const Var& present = {});

 protected:
  void DoDispose() override;  // with all values

 private:
  std::map<std::string, Var> fValues, fSelectedValues;
};

}  // namespace ui
