// What a container that lays out its children asks them.
#pragma once

#include "util/util.h"

namespace ui {

using namespace util;

class ILayoutData {
 public:
  virtual ~ILayoutData() = default;
  Signal<ILayoutData&> OnChange;
};

class ILayoutDisplayObject {
 public:
  virtual ~ILayoutDisplayObject() = default;
  virtual const Ref<ILayoutData>& LayoutData() const = 0;
  virtual void SetLayoutData(Ref<ILayoutData> data) = 0;
  virtual bool IncludeInLayout() const = 0;
  virtual void SetIncludeInLayout(bool value) = 0;
  Signal<ILayoutDisplayObject&> OnLayoutDataChange;  // either of them
};

}  // namespace ui
