/*
 * Keeps four paddings, reports their changes to the derived class through PaddingChanged() and
 * works out aligned positions.
 */
#include "ui/Padded.h"

#include "ui/layout/Align.h"

namespace ui {

void Padded::SetPaddings(double top, double right, double bottom, double left) {
  // Equal values end here, so setting the same paddings again causes no new layout or drawing.
  if (fTop == top && fRight == right && fBottom == bottom && fLeft == left) return;
  fTop = top;
  fRight = right;
  fBottom = bottom;
  fLeft = left;
  PaddingChanged();
}

double Padded::Aligned(Axis axis, std::string_view align, double free) const {
  const double part = Align::Lead(align, 1);
  // With 100 free and paddings of 10 and 20, the start is 10, the end 80 and the middle 50.
  return part == 0 ? PaddingBefore(axis) : part == 1 ? free - PaddingAfter(axis) : free / 2;
}

Properties Padded::Extended(const Properties& base) {
  using P = Padded;
  return Extend(base, {Prop("PaddingTop", &P::PaddingTop, &P::SetPaddingTop),
                       Prop("PaddingRight", &P::PaddingRight, &P::SetPaddingRight),
                       Prop("PaddingBottom", &P::PaddingBottom, &P::SetPaddingBottom),
                       Prop("PaddingLeft", &P::PaddingLeft, &P::SetPaddingLeft)});
}

}  // namespace ui
