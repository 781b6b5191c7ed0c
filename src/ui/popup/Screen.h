// The base of what windows show. It knows its window, the screen's density and the keys of a device.
#pragma once

#include "ui/popup/Form.h"
#include "ui/popup/IPopupContent.h"

namespace platform {
class KeyEvent;
}

namespace ui {

class ScreenNavigator;

class Screen : public UIControl, public IPopupContent {
 public:
  virtual void Activate() {}  // a screen navigator has shown it
  void Close();               // its window

  Ref<Form> ShowAsForm(const std::string& caption, bool isCentered = true, const std::string& helperId = "",
                       bool showCloseButton = true);
  Ref<Form> ShowAsFormModal(const std::string& caption, bool isCentered = true,
                            const std::string& helperId = "", bool showCloseButton = true);

  // What its layout was made for; without a size, the stage's when the screen is first shown.
  double OriginalWidth = NAN, OriginalHeight = NAN, OriginalDPI = 168;

  Weak<ScreenNavigator> ScreenNavigatorRef;

  void Construct() override;

 protected:
  virtual void DoOnStageResize() {}

  double PixelScale() const;  // of the stage against the original size; 1 until the screen is shown
  double DpiScale() const;
  // Of a device's keys. Back is taken by the latest screen that has one.
  std::function<void()> fBackButtonHandler, fMenuButtonHandler, fSearchButtonHandler;

 private:
  void HearStage();
  void HearKey(platform::KeyEvent& event);

  Connection fResize, fKeys;
};

}  // namespace ui
