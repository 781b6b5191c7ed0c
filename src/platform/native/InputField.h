// A field to type in: caret, selection by keys and pointer, clipboard, composed letters.
#pragma once

#include "platform/Timer.h"
#include "platform/native/TextField.h"

namespace platform {

class InputField : public TextField, public Typist {
 public:
  void Construct() override;

  void setIsEditable(bool value) { fIsEditable = value; }
  void setIsMultiline(bool value) { fIsMultiline = value; }
  void setMaxChars(int value) { fMaxChars = value; }
  void setAllowed(const std::string& characters) { fAllowed = characters; }  // "a-z0-9_"; "" = all

  int selectionBegin() const { return fText.begin(); }
  int selectionEnd() const { return fText.end(); }
  void select(int anchor, int caret);

  Signal<> onChange;  // by the player, not by setText()
  Signal<> onFocusIn, onFocusOut;
  KeySignal onKeyDown, onKeyUp;

  void setFocused(bool isFocused) override;
  bool takesPointer() const override { return fIsEditable; }
  void keyDown(KeyEvent& event) override { onKeyDown.dispatch(event); }
  void keyUp(KeyEvent& event) override { onKeyUp.dispatch(event); }
  void edit(const KeyEvent& event) override;
  void type(const std::string& text) override;
  void compose(const std::string& text) override;
  void pressPointer(const Point& local, bool extendsSelection) override;
  void dragPointer(const Point& local) override { pressPointer(local, true); }

 protected:
  std::u16string ShownText() const override;
  void DrawText(Bitmap& bitmap, const Point& origin) const override;

 private:
  void MoveCaret(int to, bool extends);
  std::optional<int> Destination(const KeyEvent& key) const;
  void Replace(const std::u16string& with);
  std::u16string Accepted(const std::string& text) const;
  bool UseClipboard(int code);
  Rect CaretBounds() const;
  void ShowCaret();

  std::u16string fComposed;  // stands at the caret, not in the text yet
  std::string fAllowed;
  int fMaxChars = std::numeric_limits<int>::max();
  bool fIsEditable = true, fIsMultiline = false, fIsFocused = false, fIsCaretShown = false;
  Timer fBlink{500};
};

}  // namespace platform
