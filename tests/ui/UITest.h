// A stage with an empty root, a theme over it, and time that moves by ticks.
#pragma once

#include <gtest/gtest.h>

#include "platform/Input.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "ui/AddedWatcher.h"

namespace ui {

struct UITest : testing::Test {
  UITest() {
    platform::Display::Current().start({0, 0, 800, 600}, [this] { return root; });
    Tick();
    theme = Make<AddedWatcher>(platform::Display::Current().stage());
  }
  void Tick(int count = 1) { platform::Runtime::Current().advance(count * 17); }
  template <class T, class... Args>
  Ref<T> Add(Args&&... args) {
    const Ref<T> added = Make<T>(std::forward<Args>(args)...);
    root->addChild(added);
    return added;
  }
  int CountErrors() const { return int(Log::GetEntries({4, 5}).size()); }

  Ref<Sprite> root = Make<Sprite>();
  Ref<AddedWatcher> theme;
};

}  // namespace ui
