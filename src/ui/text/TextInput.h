// A field to type in, with a background for each of its states. What the keyboard does is its editor's work.
#pragma once

#include "platform/display/Touch.h"
#include "ui/Padded.h"
#include "ui/PropertyBag.h"
#include "ui/SkinSlot.h"
#include "ui/text/ITextEditor.h"

namespace ui {

class TextInput : public ITextEditor, public Padded {
 public:
  std::string Text() const override { return fText; }
  void SetText(const std::string& text) override;
  void SetFocus(std::optional<Point> at = {}) override;
  void SelectRange(int start, int end = -1) override;  // without an end it places the caret

  // The usual one gives the input its size where it has none.
  const Ref<DisplayObject>& BackgroundSkin() const { return fBackground.Skin(); }
  const Ref<DisplayObject>& BackgroundFocusedSkin() const { return fBackground.Skin(SkinSlot::For::FOCUSED); }
  const Ref<DisplayObject>& BackgroundDisabledSkin() const {
    return fBackground.Skin(SkinSlot::For::DISABLED);
  }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fBackground.SetSkin(skin); }
  void SetBackgroundFocusedSkin(const Ref<DisplayObject>& skin) {
    fBackground.SetSkin(skin, SkinSlot::For::FOCUSED);
  }
  void SetBackgroundDisabledSkin(const Ref<DisplayObject>& skin) {
    fBackground.SetSkin(skin, SkinSlot::For::DISABLED);
  }

  void SetFont(const std::string& family, int size, uint32_t rgb);
  // What else a NativeTextEditor can be told.
  const Ref<PropertyBag>& TextEditorProperties() { return fEditorProperties.Get(); }
  void SetTextEditorProperties(Ref<PropertyBag> bag) { fEditorProperties.Set(std::move(bag)); }
  void SetTextEditorFactory(TextEditorFactory factory);

  void Construct() override;
  const Properties& Table() const override;

 protected:
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  void CreateEditor();
  void Layout();
  void Follow(const platform::TouchEvent& event);
  void ShowPointer(bool isOverText);

  std::string fText;
  Ref<ITextEditor> fEditor;
  TextEditorFactory fEditorFactory;
  PartProperties fEditorProperties{*this};
  SkinSlot fBackground{*this};
  struct Selection {
    int start, end;
  };
  std::optional<Selection> fSelection;        // until there is an editor
  std::optional<std::string> fFormerPointer;  // while ours is shown
  int fTouchId = -1;
  bool fHasFocus = false, fWaitsForFocus = false;
};

}  // namespace ui
