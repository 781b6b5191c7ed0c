// The scroll bar of windows with a mouse: a button at each end, a thumb, and tracks with skins. Its value
// stays in its range.
#pragma once

#include "ui/scroll/SimpleScrollBar.h"

namespace ui {

class ScrollBar : public SimpleScrollBar {
 public:
  explicit ScrollBar(Axis direction = Axis::HORIZONTAL) : SimpleScrollBar(direction) { ClampToRange = true; }

  // "single" is one track under all. With "stretch" and "scroll" there is another one behind the thumb; they
  // change their lengths, or show more and less of their skins.
  const std::string& TrackLayoutMode() const { return fTrackLayoutMode; }
  void SetTrackLayoutMode(const std::string& value) { Change(fTrackLayoutMode, value); }

  const Ref<PropertyBag>& MinimumTrackProperties() { return fMinimumTrack.properties.Get(); }
  const Ref<PropertyBag>& MaximumTrackProperties() { return fMaximumTrack.properties.Get(); }
  const Ref<PropertyBag>& DecrementButtonProperties() { return fDecrement.properties.Get(); }
  const Ref<PropertyBag>& IncrementButtonProperties() { return fIncrement.properties.Get(); }

 protected:
  void Initialize() override;
  void Draw() override;
  Ends StepButtons() const override;
  PerAxis<double> NaturalSize() const override;
  void PlaceTracks() override;

 private:
  struct Part {
    explicit Part(ScrollBar& owner) : properties(owner) {}
    Ref<Button> button;
    PartProperties properties;
    PerAxis<double> firstSize;
  };
  void AddTrack(Part& track, const std::string& styleName);
  void PlaceTrack(const Part& track, double from, double to, bool isAtEnd);

  Part fMinimumTrack{*this}, fMaximumTrack{*this}, fDecrement{*this}, fIncrement{*this};
  std::string fTrackLayoutMode = "single";
};

}  // namespace ui
