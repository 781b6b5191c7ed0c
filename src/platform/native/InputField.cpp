#include "platform/native/InputField.h"

namespace platform {

void InputField::Construct() {
  TextField::Construct();
  Keep(fBlink.onTick.add([this] {
    fIsCaretShown = !fIsCaretShown;
    Refresh();
  }));
  Keep(onRemovedFromStage.add([this] {
    const Ref<NativeStage> native = As<NativeStage>(stage());
    if (native && native->focus().get() == this) native->setFocus(nullptr);
  }));
}

void InputField::setFocused(bool isFocused) {
  fIsFocused = isFocused;
  fComposed.clear();
  if (isFocused)
    ShowCaret();
  else
    fBlink.stop();
  Refresh();
  (isFocused ? onFocusIn : onFocusOut).dispatch();
}

void InputField::select(int anchor, int caret) {
  fText.select(anchor, caret);
  ShowCaret();
}

void InputField::MoveCaret(int to, bool extends) { select(extends ? fText.anchor() : to, to); }

// Moves the text so that the caret can be seen, and starts its blinking anew.
void InputField::ShowCaret() {
  Refresh();
  const Rect caret = CaretBounds();
  const double right = width() - 5, bottom = height() - 4;
  ScrollTo({std::clamp(fScroll.x, caret.x - right, caret.x),
            std::clamp(fScroll.y, caret.bottom() - bottom, caret.y)});
  if (!fIsFocused) return;
  fIsCaretShown = true;
  fBlink.restart(500);
  const Point place = localToGlobal({caret.x + Origin().x, caret.y + Origin().y});
  if (const Ref<NativeStage> native = As<NativeStage>(stage()))
    native->window().setTyping(Rect{place.x, place.y, caret.width, caret.height});
}

Rect InputField::CaretBounds() const {
  Rect bounds = Layout().boundsOf(fText.caret() + int(fComposed.size()));
  bounds.width = 1;
  return bounds;
}

std::u16string InputField::ShownText() const {
  std::u16string shown = TextField::ShownText();
  return shown.insert(size_t(fText.caret()), fComposed);
}

void InputField::DrawText(Bitmap& bitmap, const Point& origin) const {
  const int caret = fText.caret(), composed = int(fComposed.size());
  const TextSpan selected{fText.begin(), fText.end()};
  Layout().draw(bitmap, origin, fColours, fIsFocused && composed == 0 ? selected : TextSpan(),
                {caret, caret + composed});
  if (!fIsFocused || !fIsCaretShown || !fIsEditable) return;
  Rect line = CaretBounds();
  line.x += origin.x;
  line.y += origin.y;
  Fill(bitmap, line, 0xFF000000 | format().colour);
}

void InputField::pressPointer(const Point& local, bool extendsSelection) {
  MoveCaret(Layout().caretAt(InText(local)), extendsSelection);
}

std::optional<int> InputField::Destination(const KeyEvent& key) const {
  const bool leavesSelection = fText.begin() != fText.end() && !key.shift;
  const TextSpan line = Layout().lineAt(fText.caret());
  const auto beside = [&](int direction) {
    Rect caret = CaretBounds();
    return Layout().caretAt({caret.x, caret.y + caret.height * (direction + 0.5)});
  };
  switch (key.code) {
    case Key::LEFT: return leavesSelection ? fText.begin() : fText.next(-1, key.ctrl);
    case Key::RIGHT: return leavesSelection ? fText.end() : fText.next(1, key.ctrl);
    case Key::HOME: return key.ctrl ? 0 : line.begin;
    case Key::END: return key.ctrl ? int(fText.text().size()) : line.end;
    case Key::UP: return beside(-1);
    case Key::DOWN: return beside(1);
    default: return std::nullopt;
  }
}

void InputField::edit(const KeyEvent& key) {
  if (!fComposed.empty()) return;  // the keys belong to the composition
  if (const std::optional<int> to = Destination(key)) return MoveCaret(*to, key.shift);
  if (key.ctrl && UseClipboard(key.code)) return;
  if (!fIsEditable) return;
  if (key.code == Key::BACKSPACE || key.code == Key::DELETE) {
    if (fText.begin() == fText.end())
      fText.select(fText.caret(), fText.next(key.code == Key::DELETE ? 1 : -1, key.ctrl));
    if (fText.begin() != fText.end()) Replace(u"");
  } else if (key.code == Key::ENTER && fIsMultiline) {
    type("\n");
  }
}

bool InputField::UseClipboard(int code) {
  const Ref<NativeStage> native = As<NativeStage>(stage());
  if (code == 'A') {
    select(0, int(fText.text().size()));
  } else if (code == 'V') {
    if (native) type(native->window().clipboard());
  } else if (code == 'C' || code == 'X') {
    if (!native || isPassword() || fText.selected().empty()) return true;
    native->window().setClipboard(Utf8(fText.selected()));
    if (code == 'X' && fIsEditable) Replace(u"");
  } else {
    return false;
  }
  return true;
}

// Whether a pattern such as "a-z0-9_" names a character.
static bool IsNamed(const std::u16string& pattern, char16_t unit) {
  for (size_t i = 0; i < pattern.size(); ++i) {
    const bool isRange = i + 2 < pattern.size() && pattern[i + 1] == '-';
    if (unit >= pattern[i] && unit <= pattern[isRange ? i + 2 : i]) return true;
    if (isRange) i += 2;
  }
  return false;
}

std::u16string InputField::Accepted(const std::string& text) const {
  const std::u16string pattern = Utf16(fAllowed);
  std::u16string accepted = Utf16(text);
  std::erase_if(accepted, [&](char16_t unit) {
    if (unit == '\n') return !fIsMultiline;
    return unit < ' ' || unit == 127 || (!pattern.empty() && !IsNamed(pattern, unit));
  });
  const int64_t room = int64_t(fMaxChars) - int64_t(fText.text().size() - fText.selected().size());
  accepted.resize(size_t(std::clamp<int64_t>(room, 0, int64_t(accepted.size()))));
  if (!accepted.empty() && (accepted.back() & 0xFC00) == 0xD800) accepted.pop_back();  // half a character
  return accepted;
}

void InputField::type(const std::string& text) {
  fComposed.clear();
  const std::u16string accepted = fIsEditable ? Accepted(text) : u"";
  if (accepted.empty()) return Refresh();
  Replace(accepted);
}

void InputField::Replace(const std::u16string& with) {
  fText.replaceSelection(with);
  fColours.clear();
  ShowCaret();
  onChange.dispatch();
}

void InputField::compose(const std::string& text) {
  if (!fIsEditable) return;
  fComposed = Utf16(text);
  ShowCaret();
}

}  // namespace platform
