// The space between the edges of a control or layout and what it holds.
#pragma once

#include "ui/layout/Axis.h"

namespace ui {

class Padded {
 public:
  virtual ~Padded() = default;

  double PaddingTop() const { return fTop; }
  double PaddingRight() const { return fRight; }
  double PaddingBottom() const { return fBottom; }
  double PaddingLeft() const { return fLeft; }
  void SetPaddingTop(double value) { SetPaddings(value, fRight, fBottom, fLeft); }
  void SetPaddingRight(double value) { SetPaddings(fTop, value, fBottom, fLeft); }
  void SetPaddingBottom(double value) { SetPaddings(fTop, fRight, value, fLeft); }
  void SetPaddingLeft(double value) { SetPaddings(fTop, fRight, fBottom, value); }
  void SetPadding(double value) { SetPaddings(value, value, value, value); }
  void SetPaddings(double top, double right, double bottom, double left);
  double PaddingBefore(Axis axis) const { return axis == Axis::HORIZONTAL ? fLeft : fTop; }
  double PaddingAfter(Axis axis) const { return axis == Axis::HORIZONTAL ? fRight : fBottom; }
  double PaddingsAlong(Axis axis) const { return PaddingBefore(axis) + PaddingAfter(axis); }

  // Where something begins that leaves so much free of the whole length. In the middle paddings don't count.
  double Aligned(Axis axis, std::string_view align, double free) const;

  // For a class's table of properties.
  static Properties Extended(const Properties& base);

 protected:
  virtual void PaddingChanged() = 0;

 private:
  double fTop = 0, fRight = 0, fBottom = 0, fLeft = 0;
};

}  // namespace ui
