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
    event.stopImmediate();  // the window stays open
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
  const std::string& align = fTextAlign;
  fField->setFormat({.font = fFontFamily,
                     .size = int(RoundHalfUp(fFontSize * fScale)),
                     .colour = fColor,
                     .isBold = fWeight == "bold",
                     .isItalic = fPosture == "italic",
                     .align = align == "start" ? "left"
                              : align == "end" ? "right"
                                               : align});
  fField->setIsPassword(fDisplayAsPassword);
  fField->setMaxChars(fMaxChars);
  fField->setAllowed(fRestrict);
  fField->setIsEditable(fEditable && IsEnabled());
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

const Properties& NativeTextEditor::Table() const {
  using E = NativeTextEditor;
  static const Properties t = Extend(
      ITextEditor::Table(),
      {Prop("FontFamily", &E::FontFamily, &E::SetFontFamily), Prop("FontSize", &E::FontSize, &E::SetFontSize),
       Prop("Color", &E::Color, &E::SetColor), Prop("Weight", &E::Weight, &E::SetWeight),
       Prop("Posture", &E::Posture, &E::SetPosture), Prop("TextAlign", &E::TextAlign, &E::SetTextAlign),
       Prop("DisplayAsPassword", &E::DisplayAsPassword, &E::SetDisplayAsPassword),
       Prop("Editable", &E::Editable, &E::SetEditable), Prop("MaxChars", &E::MaxChars, &E::SetMaxChars),
       Prop("Restrict", &E::Restrict, &E::SetRestrict),
       Prop("AutoCapitalize", &E::AutoCapitalize, &E::SetAutoCapitalize),
       Prop("AutoCorrect", &E::AutoCorrect, &E::SetAutoCorrect), Prop("Locale", &E::Locale, &E::SetLocale),
       Prop("ReturnKeyLabel", &E::ReturnKeyLabel, &E::SetReturnKeyLabel),
       Prop("SoftKeyboardType", &E::SoftKeyboardType, &E::SetSoftKeyboardType)});
  return t;
}

}  // namespace ui
