#include "ui/popup/Screen.h"

#include "platform/Device.h"
#include "platform/native/NativeStage.h"

namespace ui {

using platform::Key, platform::KeyEvent, platform::NativeStage;

void Screen::Construct() {
  Keep(onAddedToStage.add([this] { HearStage(); }));  // before it is initialized
  UIControl::Construct();
  Keep(onRemovedFromStage.add([this] {
    fResize = {};
    fKeys = {};
  }));
}

void Screen::Close() {
  const Ref<Popup> popup = PopupOwner();
  if (!popup) throw std::logic_error("The screen is not on a popup");
  popup->Close();
}

static Ref<Form> MakeForm(Screen& screen, const std::string& caption, const std::string& helperId,
                          bool showCloseButton) {
  const Ref<Form> form = Make<Form>(caption, RefTo(&screen));
  form->ShowCloseButton = showCloseButton;
  if (!helperId.empty()) form->SetHelperId(helperId);
  return form;
}

Ref<Form> Screen::ShowAsForm(const std::string& caption, bool isCentered, const std::string& helperId,
                             bool showCloseButton) {
  const Ref<Form> form = MakeForm(*this, caption, helperId, showCloseButton);
  form->Show(isCentered);
  return form;
}

Ref<Form> Screen::ShowAsFormModal(const std::string& caption, bool isCentered, const std::string& helperId,
                                  bool showCloseButton) {
  const Ref<Form> form = MakeForm(*this, caption, helperId, showCloseButton);
  form->ShowModal(isCentered);
  return form;
}

// ---- Density

double Screen::PixelScale() const {
  const Ref<platform::Stage> around = stage();
  return around ? std::min(around->width() / OriginalWidth, around->height() / OriginalHeight) : 1;
}

double Screen::DpiScale() const { return platform::Device::Current().dpi / OriginalDPI; }

// ---- Stage and keys

void Screen::HearStage() {
  if (std::isnan(OriginalWidth)) OriginalWidth = stage()->width();
  if (std::isnan(OriginalHeight)) OriginalHeight = stage()->height();
  fResize = stage()->onResize.add([this] { DoOnStageResize(); });

  struct Statics {
    int joined = 0;
  };
  fKeys = NativeStage::Current()->onKeyDown.add([this](KeyEvent& event) { HearKey(event); },
                                                ++Context::Of<Statics>().joined);
}

void Screen::HearKey(KeyEvent& event) {
  const std::pair<int, std::function<void()>> keys[] = {// copies: a handler may end the screen
                                                        {Key::BACK, fBackButtonHandler},
                                                        {Key::MENU, fMenuButtonHandler},
                                                        {Key::SEARCH, fSearchButtonHandler}};
  for (const auto& [code, handle] : keys) {
    if (event.code != code || !handle) continue;
    if (code == Key::BACK) event.stopImmediate();
    event.preventDefault();
    handle();
  }
}

}  // namespace ui
