// A window: a header with its caption and a close button, above one content. It is as large as the content
// needs, within the stage. The theme gives it the background, the paddings and the close button.
#pragma once

#include "ui/popup/IStageAlignable.h"
#include "ui/popup/ScreenHeader.h"
#include "ui/popup/StageMargins.h"

namespace ui {

class Popup : public UIControl, public IStageAlignable, public Padded {
 public:
  explicit Popup(std::string caption = "", Ref<DisplayObject> content = nullptr)
      : fCaption(std::move(caption)), fContent(std::move(content)) {}

  const std::string& Caption() const { return fCaption; }
  void SetCaption(const std::string& text) { Change(fCaption, text, "data"); }
  // It learns its popup, which from then on needs what the content needs; a former one isn't disposed.
  const Ref<DisplayObject>& Content() const { return fContent; }
  void SetContent(const Ref<DisplayObject>& content);
  const Ref<DisplayObject>& BackgroundSkin() const { return fBackground.Skin(); }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fBackground.SetSkin(skin); }  // the least size
  const Ref<PropertyBag>& HeaderProperties() { return fHeaderProperties.Get(); }
  void SetHeaderProperties(Ref<PropertyBag> bag) { fHeaderProperties.Set(std::move(bag)); }
  const Ref<ScreenHeader>& Header() const { return fHeader; }

  // To be set before the popup is shown.
  bool ShowCloseButton = true, DisplayHeader = true;
  std::string HeaderName = "qelt-popup-header";
  std::function<void()> RequirementInterceptCb;  // called instead of showing the popup

  static StageMargins& StagePadding();  // of all windows

  void Close();  // from anywhere, also from its own buttons; again does nothing
  std::function<void(Popup&)> OnClose;
  Signal<Popup&> OnClosing;

  void Construct() override;
  const Properties& Table() const override;

 protected:
  void DoDispose() override;
  virtual void DoClosing() {}

  // For the end of Draw(): the window tells the content's size, and so much for its header, as its own.
  void FitToContent(int headerHeight);

  void Initialize() override;
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  void TakeContent();
  void AutoSizeIfNeeded();
  void Layout();

  std::string fCaption;
  Ref<DisplayObject> fContent;
  Ref<ScreenHeader> fHeader;
  PartProperties fHeaderProperties{*this};
  SkinSlot fBackground{*this};
  PerAxis<double> fContentSize{NAN, NAN};
  bool fIsClosing = false;
};

// The nearest window of a class around an object, null for none.
template <class Window>
Ref<Window> FindParentWindow(const DisplayObject& target) {
  Ref<Container> around = target.parent();
  while (around && !As<Window>(around)) around = around->parent();
  return As<Window>(around);
}

}  // namespace ui
