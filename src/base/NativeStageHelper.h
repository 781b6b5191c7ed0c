#pragma once

#include "platform/display/DisplayObject.h"

namespace base {

struct NativeStageHelper {
  // Calls back inside the window's own click event, where a page may open windows and share. What covers the
  // target keeps its clicks.
  static util::Connection RegisterButton(const util::Ref<platform::DisplayObject>& target,
                                         std::function<void()> callback);
};

}  // namespace base
