// Shows a value between two ends as a fill over a track. It has no size of its own.
//
// At the minimum the fill is as long as its skin came, so that it keeps its round ends.
#pragma once

#include "ui/Padded.h"
#include "ui/SkinSlot.h"

namespace ui {

class ProgressBar : public UIControl, public Padded {
 public:
  double Value() const { return fValue; }
  void SetValue(double value);  // brought inside the ends
  double Minimum() const { return fMinimum; }
  double Maximum() const { return fMaximum; }
  void SetMinimum(double value) { Change(fMinimum, value, "data"); }
  void SetMaximum(double value) { Change(fMaximum, value, "data"); }
  Axis Direction() const { return fDirection; }  // a vertical one grows downwards
  void SetDirection(Axis value) { Change(fDirection, value, "data"); }

  const Ref<DisplayObject>& BackgroundSkin() const { return fBackground.Skin(); }
  const Ref<DisplayObject>& BackgroundDisabledSkin() const {
    return fBackground.Skin(SkinSlot::For::DISABLED);
  }
  const Ref<DisplayObject>& FillSkin() const { return fFill.Skin(); }
  const Ref<DisplayObject>& FillDisabledSkin() const { return fFill.Skin(SkinSlot::For::DISABLED); }
  void SetBackgroundSkin(const Ref<DisplayObject>& skin) { fBackground.SetSkin(skin); }
  void SetBackgroundDisabledSkin(const Ref<DisplayObject>& skin) {
    fBackground.SetSkin(skin, SkinSlot::For::DISABLED);
  }
  void SetFillSkin(const Ref<DisplayObject>& skin) { fFill.SetSkin(skin); }
  void SetFillDisabledSkin(const Ref<DisplayObject>& skin) { fFill.SetSkin(skin, SkinSlot::For::DISABLED); }

  void Construct() override;
  const Properties& Table() const override;

 protected:
  void Draw() override;
  void InitBind() override;  // to the value
  void PaddingChanged() override { Invalidate("styles"); }

 private:
  double fValue = 0, fMinimum = 0, fMaximum = 0;
  Axis fDirection = Axis::HORIZONTAL;
  SkinSlot fBackground{*this}, fFill{*this, SkinSlot::Layer::TOP};
};

}  // namespace ui
