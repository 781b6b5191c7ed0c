#include "larch/frame/Window.h"

#include "larch/theme/Heading.h"
#include "platform/display/Display.h"
#include "ui/popup/PopUpManager.h"

namespace larch {

using ui::PopUpManager;

Ref<HMPopup> Open(const Ref<ui::DisplayObject>& screen, const Window& window) {
  return OpenWith(screen, window, nullptr);
}
Ref<HMPopup> OpenWith(const Ref<ui::DisplayObject>& screen, const Window& window,
                      std::function<void()> whenClosed) {
  if (!platform::Display::Current().stage()) {
    Log::Info("[Screens] Nobody sees \"" + window.Title + "\"");
    return nullptr;
  }
  const Ref<HMPopup> popup = Make<HMPopup>(Heading(window.Title), screen);
  popup->SetHelperId(window.HelperId);
  popup->ShowCloseButton = window.HasCloseButton;
  ui::Place(*popup, window.Size);
  if (whenClosed) popup->OnClose = [whenClosed = std::move(whenClosed)](ui::Popup&) { whenClosed(); };
  PopUpManager::AddPopUp(popup);
  return popup;
}

Ref<HMPopup> Open(const Awaited& screen, const Window&) {
  Log::Warn("[Screens] There is no " + screen.Screen + " yet");
  return nullptr;
}

Insistence::Insistence() : fGate(std::exchange(PopUpManager::OnBeforeAdd(), nullptr)) {
  PopUpManager::UnblockPopups();
}
Insistence::~Insistence() { PopUpManager::OnBeforeAdd() = std::move(fGate); }

}  // namespace larch
