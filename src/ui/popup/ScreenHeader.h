// The title strip of a window: a text, with items at the left and right ends, such as the close button.
//
// A title that is too long to stand between them is written smaller.
#pragma once

#include "ui/Padded.h"
#include "ui/PropertyBag.h"
#include "ui/SkinSlot.h"
#include "ui/text/ITextRenderer.h"

namespace ui {

class ScreenHeader : public UIControl, public Padded {
 public:
  static constexpr Literal TITLE_ALIGN_CENTER = "center";
  // At that end, unless there are items.
  static constexpr Literal TITLE_ALIGN_PREFER_LEFT = "preferLeft", TITLE_ALIGN_PREFER_RIGHT = "preferRight";

  const std::string& Title() const { return fTitle; }
  void SetTitle(const std::string& text) { Change(fTitle, text, "data"); }
  const std::string& TitleAlign() const { return fTitleAlign; }
  void SetTitleAlign(const std::string& value) { Change(fTitleAlign, value); }
  const std::string& VerticalAlign() const { return fVerticalAlign; }  // of the title and the items
  void SetVerticalAlign(const std::string& value) { Change(fVerticalAlign, value); }
  const Ref<PropertyBag>& TitleProperties() { return fTitleProperties.Get(); }
  void SetTitleProperties(Ref<PropertyBag> bag) { fTitleProperties.Set(std::move(bag)); }
  void SetTitleFactory(TextRendererFactory factory);

  // Former items leave the header and aren't disposed.
  using Items = std::vector<Ref<DisplayObject>>;
  const Items& LeftItems() const { return fLeft; }
  const Items& RightItems() const { return fRight; }
  void SetLeftItems(const Items& items) { SetItems(fLeft, items); }
  void SetRightItems(const Items& items) { SetItems(fRight, items); }
  double Gap() const { return fGap; }  // between items
  void SetGap(double value) { Change(fGap, value); }

  // The usual one gives the header its least size.
  const Ref<DisplayObject>& BackgroundSkin() const { return fBackground.Skin(); }
  const Ref<DisplayObject>& BackgroundDisabledSkin() const {
    return fBackground.Skin(SkinSlot::For::DISABLED);
  }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fBackground.SetSkin(skin); }
  void SetBackgroundDisabledSkin(const Ref<DisplayObject>& skin) {
    fBackground.SetSkin(skin, SkinSlot::For::DISABLED);
  }

  const Properties& Table() const override;

 protected:
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  void SetItems(Items& slot, const Items& items);
  void CreateTitle();
  void AutoSizeIfNeeded();
  void LayoutItems(const Items& items, Literal align);
  void FitTitle();
  void LayoutTitle();

  std::string fTitle, fTitleAlign = TITLE_ALIGN_CENTER, fVerticalAlign = "middle";
  Ref<ITextRenderer> fTitleText;
  TextRendererFactory fTitleFactory;
  PartProperties fTitleProperties{*this};
  Items fLeft, fRight;
  double fGap = 0;
  SkinSlot fBackground{*this};
};

}  // namespace ui
