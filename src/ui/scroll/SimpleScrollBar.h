// Shows which share of a content is in view, and where. People move it by dragging the thumb, and by pressing
// beside it, page by page.
//
// The value runs from Minimum to Maximum, the last position that still fills the view; Page is what is in
// view.
#pragma once

#include "platform/Timer.h"
#include "platform/display/Quad.h"
#include "platform/display/Touch.h"
#include "ui/Padded.h"
#include "ui/button/Button.h"

namespace ui {

class SimpleScrollBar : public UIControl, public Padded {
 public:
  explicit SimpleScrollBar(Axis direction = Axis::HORIZONTAL) : fAxis(direction) {}
  Axis Direction() const { return fAxis; }

  double Value() const { return fValue; }  // beyond the ends it makes the thumb shorter
  void SetValue(double value);
  double Minimum() const { return fMinimum; }
  double Maximum() const { return fMaximum; }
  double Page() const { return fPage; }
  void SetMinimum(double value) { Change(fMinimum, value, "data"); }
  void SetMaximum(double value) { Change(fMaximum, value, "data"); }
  void SetPage(double value) { Change(fPage, value, "data"); }
  double Step = 0;  // people move it by whole ones, and to the very ends

  bool ClampToRange = false;
  bool LiveDragging = true;   // else OnChange waits for the end of a drag
  double RepeatDelay = 0.05;  // seconds between the steps of a long press; 0 = there is only one
  const Ref<PropertyBag>& ThumbProperties() { return fThumbProperties.Get(); }

  Signal<SimpleScrollBar&> OnChange, OnDragStart, OnDragEnd;

  void Construct() override;
  const Properties& Table() const override;

 protected:
  void Initialize() override;
  void Draw() override;
  void PaddingChanged() override { Invalidate("styles"); }

  struct Ends {
    double before = 0, after = 0;
  };
  virtual Ends StepButtons() const { return {}; }  // the room that they take from the thumb
  virtual PerAxis<double> NaturalSize() const;
  virtual void PlaceTracks();

  Ref<Button> AddPart(const std::string& styleName);
  void AddThumb(const std::string& styleName);
  void WhileHeld(const Ref<DisplayObject>& part, std::function<void()> step);
  void TurnPage();  // towards the press

  double Range() const { return fMaximum - fMinimum; }
  const Ref<Button>& Thumb() const { return fThumb; }

  const Axis fAxis;

 private:
  double Inside(double value) const { return std::max(fMinimum, std::min(fMaximum, value)); }
  void MoveTo(double value);

  void PlaceThumb();
  double Begin() const { return PaddingBefore(fAxis) + StepButtons().before; }
  double ThumbRoom() const;
  double Travel() const { return std::max(0.0, ThumbRoom() - LengthOf(*fThumb, fAxis)); }
  double ValueAlong(double way) const { return Travel() > 0 ? way / Travel() * Range() : 0; }

  const platform::Touch* Follow(const platform::TouchEvent& event, const DisplayObject& part);
  void HearThumb(const platform::TouchEvent& event);
  void StopRepeating() { fRepeat.stop(); }

  double fValue = 0, fMinimum = 0, fMaximum = 0, fPage = 0;
  Ref<platform::Quad> fTrack;
  Ref<Button> fThumb;
  PartProperties fThumbProperties{*this};
  PerAxis<double> fFirstThumb{NAN, NAN};

  int fTouchId = -1;
  double fPressedAt = 0, fValueAtPress = 0;
  bool fIsDragging = false;
  platform::Timer fRepeat{50};
  std::function<void()> fRepeated;
};

}  // namespace ui
