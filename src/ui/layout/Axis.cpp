#include "ui/layout/Axis.h"

#include "ui/UIControl.h"

namespace ui {

PerAxis<double> MeasuredSize(DisplayObject& object) {
  if (const auto control = dynamic_cast<UIControl*>(&object)) control->Validate();
  return {object.width(), object.height()};
}

}  // namespace ui
