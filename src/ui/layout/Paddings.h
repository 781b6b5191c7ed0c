// The free room inside the four edges of a control or a layout.
#pragma once

#include "ui/layout/Axis.h"

namespace ui {

class Paddings {
 public:
  virtual ~Paddings() = default;

  double PaddingTop() const { return fPaddings.vertical.before; }
  double PaddingRight() const { return fPaddings.horizontal.after; }
  double PaddingBottom() const { return fPaddings.vertical.after; }
  double PaddingLeft() const { return fPaddings.horizontal.before; }
  void SetPaddingTop(double value) { Change(fPaddings.vertical.before, value); }
  void SetPaddingRight(double value) { Change(fPaddings.horizontal.after, value); }
  void SetPaddingBottom(double value) { Change(fPaddings.vertical.after, value); }
  void SetPaddingLeft(double value) { Change(fPaddings.horizontal.before, value); }
  void SetPadding(double all) {
    SetPaddingTop(all);
    SetPaddingRight(all);
    SetPaddingBottom(all);
    SetPaddingLeft(all);
  }

 protected:
  struct Pair {
    double before = 0, after = 0;
    double Sum() const { return before + after; }
  };
  const Pair& PaddingsAlong(Axis axis) const { return fPaddings[axis]; }
  virtual void DoPaddingChanged() = 0;

 private:
  void Change(double& padding, double value) {
    if (padding == value) return;
    padding = value;
    DoPaddingChanged();
  }
  PerAxis<Pair> fPaddings;
};

}  // namespace ui
