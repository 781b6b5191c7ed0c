// A field to type in, with a background for each of its states. What the keyboard does is its editor's work.
#pragma once

#include "platform/display/Touch.h"
#include "ui/ITextEditor.h"
#include "ui/Padded.h"
#include "ui/PropertyBag.h"

namespace ui {

class TextInput : public ITextEditor, public Padded {
 public:
  std::string Text() const override { return fText; }
  void SetText(const std::string& text) override;
  void SetFocus(std::optional<Point> at = {}) override;
  void SelectRange(int start, int end = -1) override;  // without an end it places the caret

  // The first one that is shown gives the input its size where it has none.
  const Ref<DisplayObject>& BackgroundSkin() const { return fSkin; }
  const Ref<DisplayObject>& BackgroundFocusedSkin() const { return fFocusedSkin; }
  const Ref<DisplayObject>& BackgroundDisabledSkin() const { return fDisabledSkin; }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { SetSkin(fSkin, skin); }
  void SetBackgroundFocusedSkin(const Ref<DisplayObject>& skin) { SetSkin(fFocusedSkin, skin); }
  void SetBackgroundDisabledSkin(const Ref<DisplayObject>& skin) { SetSkin(fDisabledSkin, skin); }

  // See NativeTextEditor::Look.
  const Ref<PropertyBag>& TextEditorProperties() { return fEditorProperties.Get(); }
  void SetTextEditorProperties(Ref<PropertyBag> bag) { fEditorProperties.Set(std::move(bag)); }
  void SetTextEditorFactory(TextEditorFactory factory);

  void Construct() override;
  const Properties& Table() const override;

 protected:
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  void SetSkin(Ref<DisplayObject>& slot, const Ref<DisplayObject>& skin);
  const Ref<DisplayObject>& ChooseSkin() const;
  void CreateEditor();
  void ShowSkin();
  void Layout();
  void Follow(const platform::TouchEvent& event);
  void ShowPointer(bool isOverText);

  std::string fText;
  Ref<ITextEditor> fEditor;
  TextEditorFactory fEditorFactory;
  PartProperties fEditorProperties{*this};
  Ref<DisplayObject> fSkin, fFocusedSkin, fDisabledSkin;
  Point fFirstSize = {NAN, NAN};
  struct Selection {
    int start, end;
  };
  std::optional<Selection> fSelection;        // until there is an editor
  std::optional<std::string> fFormerPointer;  // while ours is shown
  int fTouchId = -1;
  bool fHasFocus = false, fWaitsForFocus = false;
};

}  // namespace ui
