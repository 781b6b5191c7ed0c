/*
 * Keeps a value within its range and draws it as a fill over a background. Setters only mark the
 * control as changed; Draw() then works out the fill's place and length from the value, the range
 * and the paddings.
 */
#include "ui/ProgressBar.h"

#include "base/list/IDataSource.h"

namespace ui {

void ProgressBar::Construct() {
  UIControl::Construct();
  SetIsQuickHitAreaEnabled(true);
}

void ProgressBar::InitBind() { DataSource()->AddBindTarget(RefTo(this), "Value"); }

void ProgressBar::SetValue(double value) {
  if (fMinimum > fMaximum) throw std::invalid_argument("minimum should be smaller than maximum.");
  // Both ends start at 0, so the range has to be set before the value, or the value is cut to 0.
  // fmax passes over a NaN, which therefore becomes the minimum.
  Change(fValue, std::fmin(fMaximum, std::fmax(fMinimum, value)), "data");  // 0 of 0 is the minimum
}

void ProgressBar::Draw() {
  SetSizeInternal(0, 0, false);
  fBackground.Fill();
  const Ref<DisplayObject>& fill = fFill.Show();
  if (!fill) return;
  // The range may have changed since the value was set.
  const double range = fMaximum - fMinimum;
  const double part = range > 0 ? std::clamp((fValue - fMinimum) / range, 0.0, 1.0) : 0;
  for (const Axis axis : kAxes) {
    const double room = LengthOf(*this, axis) - PaddingsAlong(axis), shortest = fFill.OwnSize()[axis];
    Place(*fill, axis, PaddingBefore(axis));
    // With a room of 200 and a skin 20 long, half the range gives 20 + 0.5 * 180 = 110. Across the
    // direction the fill takes the whole room.
    Stretch(*fill, axis, axis == fDirection ? RoundHalfUp(shortest + part * (room - shortest)) : room);
  }
}

const Properties& ProgressBar::Table() const {
  using P = ProgressBar;
  static const Properties t =
      Extend(Padded::Extended(UIControl::Table()),
             {Prop("Value", &P::Value, &P::SetValue), Prop("Minimum", &P::Minimum, &P::SetMinimum),
              Prop("Maximum", &P::Maximum, &P::SetMaximum)});
  return t;
}

}  // namespace ui
