// A line of text to type in. The native stage's own field does the work, and lies unseen over the control
// while it has the keyboard. What it looks like is drawn here, so that it moves, fades and is covered like
// any control.
#pragma once

#include "platform/native/InputField.h"
#include "ui/text/ITextEditor.h"

namespace ui {

class NativeTextEditor : public ITextEditor {
 public:
  const std::string& FontFamily() const { return fFontFamily; }
  void SetFontFamily(const std::string& name) { Change(fFontFamily, name); }
  int FontSize() const { return fFontSize; }
  void SetFontSize(int value) { Change(fFontSize, value); }
  uint32_t Color() const { return fColor; }
  void SetColor(uint32_t rgb) { Change(fColor, rgb); }
  const std::string& Weight() const { return fWeight; }  // "normal", "bold"
  void SetWeight(const std::string& value) { Change(fWeight, value); }
  const std::string& Posture() const { return fPosture; }  // "normal", "italic"
  void SetPosture(const std::string& value) { Change(fPosture, value); }
  const std::string& TextAlign() const { return fTextAlign; }  // "start", "center", "end"
  void SetTextAlign(const std::string& value) { Change(fTextAlign, value); }

  bool DisplayAsPassword() const { return fDisplayAsPassword; }
  void SetDisplayAsPassword(bool value) { Change(fDisplayAsPassword, value); }
  bool Editable() const { return fEditable; }
  void SetEditable(bool value) { Change(fEditable, value); }
  int MaxChars() const { return fMaxChars; }
  void SetMaxChars(int value) { Change(fMaxChars, value); }
  const std::string& Restrict() const { return fRestrict; }  // "a-z0-9_"; "" allows all characters
  void SetRestrict(const std::string& characters) { Change(fRestrict, characters); }

  // Wishes to an on-screen keyboard; those of our platforms take none.
  const std::string& AutoCapitalize() const { return fAutoCapitalize; }
  void SetAutoCapitalize(const std::string& value) { Change(fAutoCapitalize, value); }
  bool AutoCorrect() const { return fAutoCorrect; }
  void SetAutoCorrect(bool value) { Change(fAutoCorrect, value); }
  const std::string& Locale() const { return fLocale; }
  void SetLocale(const std::string& value) { Change(fLocale, value); }
  const std::string& ReturnKeyLabel() const { return fReturnKeyLabel; }
  void SetReturnKeyLabel(const std::string& value) { Change(fReturnKeyLabel, value); }
  const std::string& SoftKeyboardType() const { return fSoftKeyboardType; }
  void SetSoftKeyboardType(const std::string& value) { Change(fSoftKeyboardType, value); }

  std::string Text() const override { return fField->text(); }
  void SetText(const std::string& text) override;
  void SetFocus(std::optional<Point> at = {}) override;
  void SelectRange(int start, int end) override { fField->select(start, end); }

  void Construct() override;
  void render(platform::Painter& painter) override;
  const Properties& Table() const override;

 protected:
  void DoDispose() override;
  void Draw() override;

 private:
  bool HasFocus() const { return fField->visible(); }
  void Place();

  const Ref<platform::InputField> fField = Make<platform::InputField>();
  std::string fFontFamily, fWeight = "normal", fPosture = "normal", fTextAlign = "start", fRestrict;
  int fFontSize = 12, fMaxChars = std::numeric_limits<int>::max();
  uint32_t fColor = 0;
  bool fDisplayAsPassword = false, fEditable = true, fAutoCorrect = false;
  std::string fAutoCapitalize = "none", fLocale = "en", fReturnKeyLabel = "default",
              fSoftKeyboardType = "default";
  double fScale = 1;  // the field's pixels in a unit
  bool fWaitsForFocus = false;
};

}  // namespace ui
