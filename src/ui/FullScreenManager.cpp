/*
 * Keeps the full screen flag in per-context statics, tells listeners about it and wires the one
 * button.
 */
#include "ui/FullScreenManager.h"

#include "base/NativeStageHelper.h"

namespace ui {

void FullScreenManager::SetFullScreen(bool value) {
  // The flag is already new when the listeners run; an equal value tells nobody.
  if (std::exchange(S().isFull, value) != value) OnChanged().dispatch();
}

void FullScreenManager::RemoveFullScreen() {
  S().isFull = false;
  OnChanged().dispatch();
}

void FullScreenManager::RegisterButtonForFullScreen(const Ref<platform::DisplayObject>& button,
                                                    std::function<void()> callback,
                                                    std::function<bool()> verify) {
  // `verify` is asked at each click, not on registration.
  S().button = base::NativeStageHelper::RegisterButton(button, [callback, verify] {
    if (verify()) callback();
  });
}

}  // namespace ui
