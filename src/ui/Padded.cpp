#include "ui/Padded.h"

namespace ui {

void Padded::SetPaddings(double top, double right, double bottom, double left) {
  if (fTop == top && fRight == right && fBottom == bottom && fLeft == left) return;
  fTop = top;
  fRight = right;
  fBottom = bottom;
  fLeft = left;
  PaddingChanged();
}

Properties Padded::Extended(const Properties& base) {
  using P = Padded;
  return Extend(base, {Prop("PaddingTop", &P::PaddingTop, &P::SetPaddingTop),
                       Prop("PaddingRight", &P::PaddingRight, &P::SetPaddingRight),
                       Prop("PaddingBottom", &P::PaddingBottom, &P::SetPaddingBottom),
                       Prop("PaddingLeft", &P::PaddingLeft, &P::SetPaddingLeft)});
}

}  // namespace ui
