// Whatever can be selected.
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

class IToggle {
 public:
  virtual ~IToggle() = default;
  virtual bool IsSelected() const = 0;
  virtual void SetIsSelected(bool value) = 0;
  Signal<IToggle&> OnChange;  // after IsSelected() has changed
};

// One that wants to know its group.
class IGroupedToggle : public IToggle {
 public:
  Weak<class ToggleGroup> ToggleGroupRef;
};

}  // namespace ui
