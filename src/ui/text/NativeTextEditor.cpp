#include "ui/text/NativeTextEditor.h"

#include "platform/display/Display.h"
#include "platform/display/Painter.h"

namespace ui {

using platform::Display, platform::Key, platform::KeyEvent, platform::NativeStage;

void NativeTextEditor::Construct() {
  ITextEditor::Construct();
  SetIsQuickHitAreaEnabled(true);
  fField->setVisible(false);
  fField->setAlpha(0);  // see render()
  Keep(onAddedToStage.add([this] {
    NativeStage::Current()->addChild(fField);
    if (std::exchange(fWaitsForFocus, false)) SetFocus();
  }));
  Keep(onRemovedFromStage.add([this] { fField->removeFromParent(); }));
  Keep(fField->onChange.add([this] { OnChange.dispatch(*this); }));
  Keep(fField->onFocusIn.add([this] { OnFocusIn.dispatch(*this); }));
  Keep(fField->onFocusOut.add([this] {
    fField->setVisible(false);
    fField->select(0, 0);  // shows how the text begins
    OnFocusOut.dispatch(*this);
  }));
  Keep(fField->onKeyDown.add([this](KeyEvent& event) {
    if (event.code == Key::ENTER) OnEnter.dispatch(*this);
    if (event.code != Key::BACK) return;
    event.preventDefault();
    NativeStage::Current()->setFocus(nullptr);
  }));
}

void NativeTextEditor::DoDispose() {
  ITextEditor::DoDispose();
  fField->dispose();
}

void NativeTextEditor::SetText(const std::string& text) {
  if (text == Text()) return;
  fField->setText(text);
  OnChange.dispatch(*this);
}

void NativeTextEditor::SetLook(const Look& look) {
  fLook = look;
  Invalidate("styles");
}

void NativeTextEditor::SetFocus(std::optional<Point> at) {
  fWaitsForFocus = !isOnStage();
  if (fWaitsForFocus) return;
  Validate();
  Place();
  fField->setVisible(true);
  NativeStage::Current()->setFocus(fField);
  if (at) fField->pressPointer({at->x * fScale, at->y * fScale}, false);
}

void NativeTextEditor::Draw() {
  fScale = Display::Current().contentScaleFactor();
  const std::string& align = fLook.TextAlign;
  fField->setFormat({.font = fLook.FontFamily,
                     .size = int(RoundHalfUp(fLook.FontSize * fScale)),
                     .colour = fLook.Color,
                     .isBold = fLook.Weight == "bold",
                     .isItalic = fLook.Posture == "italic",
                     .align = align == "start" ? "left"
                              : align == "end" ? "right"
                                               : align});
  fField->setIsPassword(fLook.DisplayAsPassword);
  fField->setMaxChars(fLook.MaxChars);
  fField->setAllowed(fLook.Restrict);
  fField->setIsEditable(fLook.Editable && IsEnabled());
  fField->setWidth(std::max(1.0, RoundHalfUp(width() * fScale)));
  fField->setHeight(std::max(1.0, RoundHalfUp(height() * fScale)));
}

void NativeTextEditor::Place() {
  const Display& display = Display::Current();
  const Point at = localToGlobal({0, 0});
  fField->setX(RoundHalfUp(display.viewPort().x + at.x * display.contentScaleFactor()));
  fField->setY(RoundHalfUp(display.viewPort().y + at.y * display.contentScaleFactor()));
}

void NativeTextEditor::render(platform::Painter& painter) {
  ITextEditor::render(painter);
  if (HasFocus()) Place();
  painter.setMatrix(platform::Matrix{1 / fScale, 0, 0, 1 / fScale, 0, 0} * painter.matrix());
  fField->render(painter);
}

template <auto Member>
NamedProperty NativeTextEditor::LookProperty(const char* name) {
  using Value = std::decay_t<decltype(std::declval<Look>().*Member)>;
  return {name, [](const Object& o) { return ToVar(dynamic_cast<const NativeTextEditor&>(o).fLook.*Member); },
          [](Object& o, const Var& value) {
            NativeTextEditor& editor = dynamic_cast<NativeTextEditor&>(o);
            Value read = FromVar<Value>()(value);
            if (editor.fLook.*Member == read) return;
            editor.fLook.*Member = std::move(read);
            editor.Invalidate("styles");
          }};
}

const Properties& NativeTextEditor::Table() const {
  static const Properties t = Extend(
      ITextEditor::Table(),
      {LookProperty<&Look::FontFamily>("FontFamily"), LookProperty<&Look::FontSize>("FontSize"),
       LookProperty<&Look::Color>("Color"), LookProperty<&Look::Weight>("Weight"),
       LookProperty<&Look::Posture>("Posture"), LookProperty<&Look::TextAlign>("TextAlign"),
       LookProperty<&Look::DisplayAsPassword>("DisplayAsPassword"), LookProperty<&Look::Editable>("Editable"),
       LookProperty<&Look::MaxChars>("MaxChars"), LookProperty<&Look::Restrict>("Restrict")});
  return t;
}

}  // namespace ui
