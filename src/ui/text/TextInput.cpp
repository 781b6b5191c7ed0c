#include "ui/text/TextInput.h"

#include "platform/native/NativeStage.h"
#include "ui/text/NativeTextEditor.h"

namespace ui {

using platform::Touch, platform::TouchEvent, platform::TouchPhase;

void TextInput::Construct() {
  ITextEditor::Construct();
  SetIsQuickHitAreaEnabled(true);
  Keep(onTouch.add([this](TouchEvent& event) { Follow(event); }));
  Keep(onRemovedFromStage.add([this] { ShowPointer(false); }));
}

void TextInput::SetText(const std::string& text) {
  if (fText == text) return;
  fText = text;
  if (fEditor) fEditor->SetText(text);  // at once: what is typed or selected next belongs to it
  OnChange.dispatch(*this);
}

void TextInput::SetFocus(std::optional<Point>) {
  fWaitsForFocus = !fEditor;
  if (fEditor) fEditor->SetFocus();
}

void TextInput::SelectRange(int start, int end) {
  const int length = int(Utf16(fText).size());
  if (end < 0) end = start;
  if (start < 0)
    throw std::out_of_range("Expected start index >= 0. Received " + std::to_string(start) + ".");
  if (end > length)
    throw std::out_of_range("Expected end index <= " + std::to_string(length) + ". Received " +
                            std::to_string(end) + ".");
  if (fEditor)
    fEditor->SelectRange(start, end);
  else
    fSelection = {start, end};
}

void TextInput::SetFont(const std::string& family, int size, uint32_t rgb) {
  const Ref<PropertyBag>& editor = TextEditorProperties();
  editor->Set(&NativeTextEditor::SetFontFamily, family);
  editor->Set(&NativeTextEditor::SetFontSize, size);
  editor->Set(&NativeTextEditor::SetColor, rgb);
}

void TextInput::SetTextEditorFactory(TextEditorFactory factory) {
  fEditorFactory = std::move(factory);
  Invalidate("textEditor");
}

void TextInput::CreateEditor() {
  if (fEditor) fEditor->dispose();
  fEditor = fEditorFactory ? fEditorFactory() : DefaultTextEditorFactory()();
  fEditor->Keep(
      fEditor->OnChange.add(WhileAlive(this, [this](ITextEditor& editor) { SetText(editor.Text()); })));
  fEditor->Keep(fEditor->OnEnter.add(WhileAlive(this, [this] { OnEnter.dispatch(*this); })));
  const auto setFocused = [this](bool hasFocus) {
    fHasFocus = hasFocus;
    Invalidate("state");
    (hasFocus ? OnFocusIn : OnFocusOut).dispatch(*this);
  };
  fEditor->Keep(fEditor->OnFocusIn.add(WhileAlive(this, [setFocused] { setFocused(true); })));
  fEditor->Keep(fEditor->OnFocusOut.add(WhileAlive(this, [setFocused] { setFocused(false); })));
  fEditor->SetText(fText);
  addChild(fEditor);
}

void TextInput::Draw() {
  const bool isNew = IsInvalid("textEditor");
  if (isNew) CreateEditor();
  if (isNew || IsInvalid("styles")) fEditorProperties.CopyTo(*fEditor);
  fEditor->SetIsEnabled(IsEnabled());
  if (!IsEnabled()) ShowPointer(false);
  Layout();

  if (std::exchange(fWaitsForFocus, false)) fEditor->SetFocus();
  if (const std::optional<Selection> selection = std::exchange(fSelection, std::nullopt)) {
    const int length = int(Utf16(fText).size());  // the text may be shorter by now
    fEditor->SelectRange(std::min(selection->start, length), std::min(selection->end, length));
  }
}

void TextInput::Layout() {
  const auto& [ownWidth, ownHeight] = fBackground.OwnSize();
  SetSizeInternal(ownWidth, ownHeight, false);
  fBackground.Fill(fHasFocus);
  fEditor->setX(PaddingLeft());
  fEditor->setY(PaddingTop());
  fEditor->SetSize(width() - PaddingLeft() - PaddingRight(), height() - PaddingTop() - PaddingBottom());
}

void TextInput::Follow(const TouchEvent& event) {
  if (!IsEnabled()) {
    fTouchId = -1;
    return;
  }
  const Touch* touch = event.touchOn(*this);
  if (!touch) return ShowPointer(false);
  const Point at = touch->position(*this);
  const bool isInside = hitTest(at, true) != nullptr;
  ShowPointer(isInside || touch->isDown());  // one may select beyond the edges
  if (touch->phase == TouchPhase::BEGAN) fTouchId = touch->id;
  if (touch->phase != TouchPhase::ENDED || touch->id != fTouchId) return;
  fTouchId = -1;
  if (fEditor && !fHasFocus && isInside) fEditor->SetFocus(Point{at.x - PaddingLeft(), at.y - PaddingTop()});
}

void TextInput::ShowPointer(bool isOverText) {
  if (isOverText == fFormerPointer.has_value()) return;
  platform::Window& window = platform::NativeStage::Current()->window();
  if (isOverText) {
    fFormerPointer = window.pointer();
    window.setPointer("ibeam");
  } else {
    window.setPointer(*std::exchange(fFormerPointer, std::nullopt));
  }
}

const Properties& TextInput::Table() const {
  using I = TextInput;
  static const Properties t = Extend(
      Padded::Extended(ITextEditor::Table()),
      {Prop("Text", &I::Text, &I::SetText), Prop("BackgroundSkin", &I::BackgroundSkin, &I::SetBackgroundSkin),
       Prop("BackgroundFocusedSkin", &I::BackgroundFocusedSkin, &I::SetBackgroundFocusedSkin),
       Prop("BackgroundDisabledSkin", &I::BackgroundDisabledSkin, &I::SetBackgroundDisabledSkin)});
  return t;
}

}  // namespace ui
