#include "ui/scroll/ScrollBar.h"

namespace ui {

void ScrollBar::Initialize() {
  AddTrack(fMinimumTrack, "warren-scroll-bar-minimum-track");
  AddThumb("warren-scroll-bar-thumb");
  fDecrement.button = AddPart("warren-scroll-bar-decrement-button");
  fIncrement.button = AddPart("warren-scroll-bar-increment-button");
  WhileHeld(fDecrement.button, [this] { SetValue(Value() - Step); });
  WhileHeld(fIncrement.button, [this] { SetValue(Value() + Step); });
}

void ScrollBar::AddTrack(Part& track, const std::string& styleName) {
  track.button = AddPart(styleName);
  WhileHeld(track.button, [this] { TurnPage(); });
}

void ScrollBar::Draw() {
  const bool hasTwoTracks = fTrackLayoutMode == "stretch" || fTrackLayoutMode == "scroll";
  if (hasTwoTracks && !fMaximumTrack.button) {
    AddTrack(fMaximumTrack, "warren-scroll-bar-maximum-track");
    setChildIndex(fMaximumTrack.button, 1);
  } else if (!hasTwoTracks && fMaximumTrack.button) {
    std::exchange(fMaximumTrack.button, nullptr)->dispose();
  }
  for (Part* part : {&fMinimumTrack, &fMaximumTrack, &fDecrement, &fIncrement}) {
    if (!part->button) continue;
    if (IsInvalid("styles")) part->properties.CopyTo(*part->button);
    part->button->SetIsEnabled(IsEnabled() && Range() > 0);
    part->button->Validate();
    if (part->firstSize == PerAxis<double>())
      part->firstSize = {part->button->width(), part->button->height()};
  }
  SimpleScrollBar::Draw();
}

SimpleScrollBar::Ends ScrollBar::StepButtons() const {
  return {LengthOf(*fDecrement.button, Direction()), LengthOf(*fIncrement.button, Direction())};
}

PerAxis<double> ScrollBar::NaturalSize() const {
  PerAxis<double> size = fMinimumTrack.firstSize;
  const Axis across = Across(Direction());
  size[across] = std::max(size[across], fMaximumTrack.firstSize[across]);
  return size;
}

void ScrollBar::PlaceTracks() {
  const Axis axis = Direction(), across = Across(axis);
  const double end = LengthOf(*this, axis);
  for (const Part* part : {&fDecrement, &fIncrement})
    Place(*part->button, across, (LengthOf(*this, across) - LengthOf(*part->button, across)) / 2);
  Place(*fIncrement.button, axis, end - StepButtons().after);

  const double middle = PlaceOf(*Thumb(), axis) + LengthOf(*Thumb(), axis) / 2;
  PlaceTrack(fMinimumTrack, 0, fMaximumTrack.button ? middle : end, false);
  if (fMaximumTrack.button) PlaceTrack(fMaximumTrack, middle, end, true);
}

void ScrollBar::PlaceTrack(const Part& track, double from, double to, bool isAtEnd) {
  Button& button = *track.button;
  const Axis axis = Direction(), across = Across(axis);
  const double thickness = LengthOf(*this, across);
  Stretch(button, across, thickness);
  if (fTrackLayoutMode != "scroll") {
    button.setClipRect(std::nullopt);
    Place(button, axis, from);
    Stretch(button, axis, to - from);
    return;
  }
  const double length = track.firstSize[axis] * thickness / std::max(1.0, track.firstSize[across]);
  const double begin = isAtEnd ? to - length : from;
  Place(button, axis, begin);
  Stretch(button, axis, length);
  Rect window{0, 0, thickness, thickness};
  (axis == Axis::HORIZONTAL ? window.x : window.y) = std::max(0.0, from - begin);
  (axis == Axis::HORIZONTAL ? window.width : window.height) = std::min(length, to - from);
  button.setClipRect(window);
}

}  // namespace ui
