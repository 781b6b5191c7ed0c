// Whether a game in a page should fill the whole screen. The window follows OnChanged().
#pragma once

#include "platform/display/DisplayObject.h"

namespace ui {

using namespace util;

class FullScreenManager {
 public:
  static bool FullScreen() { return S().isFull; }
  static void SetFullScreen(bool value);
  // Tells the listeners in any case: the window may have left the flag behind.
  static void RemoveFullScreen();
  static Signal<>& OnChanged() { return S().onChanged; }

  // Pages allow full screen only from within a click, so this one button gets its clicks directly. The
  // callback runs when `verify` agrees.
  static void RegisterButtonForFullScreen(
      const Ref<platform::DisplayObject>& button, std::function<void()> callback,
      std::function<bool()> verify = [] { return true; });

 private:
  struct Statics {
    bool isFull = false;
    Signal<> onChanged;
    Connection button;
  };
  static Statics& S() { return Context::Of<Statics>(); }
};

}  // namespace ui
