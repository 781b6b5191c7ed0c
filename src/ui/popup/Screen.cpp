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
  if (event.code != Key::BACK || !fBackButtonHandler) return;
  event.stopImmediate();
  event.preventDefault();
  const std::function<void()> handle = fBackButtonHandler;  // it may end the screen
  handle();
}

}  // namespace ui
