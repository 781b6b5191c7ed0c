// Shows its view port through a window of its own size. Fingers drag and throw it; a mouse uses the scroll
// bars and the wheel.
//
// What there is for each axis, property bags know by two names, such as "HorizontalScrollPosition" and
// "VerticalScrollPosition".
#pragma once

#include "ui/layout/ILayout.h"
#include "ui/scroll/ScrollBarSlot.h"
#include "ui/scroll/ScrollMotion.h"

namespace ui {

// A content that arranges itself to the window; its own size is that of all it holds.
class IViewPort {
 public:
  virtual ~IViewPort() = default;
  virtual void SetVisibleBounds(const ViewPortBounds& bounds) = 0;
  virtual double ScrollStep(Axis axis) const = 0;  // of the bars
};

class Scroller : public UIControl, public platform::Animatable {
 public:
  const Ref<DisplayObject>& ViewPort() const { return fViewPort; }
  void SetViewPort(const Ref<DisplayObject>& viewPort);

  // Shown as it is set, also beyond the ends.
  double ScrollPosition(Axis axis) const { return fSides[axis].motion.Position; }
  void SetScrollPosition(Axis axis, double value);
  double MaxScrollPosition(Axis axis) const { return fSides[axis].motion.Max; }
  int PageIndex(Axis axis) const { return fSides[axis].motion.PageIndex; }
  double Goal(Axis axis) const { return fSides[axis].motion.Goal(); }  // where it is on its way to
  void ThrowTo(Axis axis, double target, double seconds = 0.5);
  // The content has grown by so much before what is in view, which stays where it is.
  void KeepInView(Axis axis, double grown);
  void StopScrolling();  // the present touch moves nothing any more

  Signal<Scroller&> OnScroll;                // the position has changed, or where it ends
  Signal<Scroller&> OnDragStart, OnDragEnd;  // the latter after every touch

  const std::string& InteractionMode() const { return fInteractionMode; }  // "touch" or "mouse"
  void SetInteractionMode(const std::string& value) { Change(fInteractionMode, value); }
  // "auto", "on" or "off", which keeps fingers, bars and the wheel away but not code.
  const std::string& ScrollPolicy(Axis axis) const { return fSides[axis].policy; }
  void SetScrollPolicy(Axis axis, const std::string& value) { Change(fSides[axis].policy, value); }
  // "float" over the content while it moves, "fixed" beside it where there is something to scroll, or "none".
  const std::string& ScrollBarDisplayMode() const { return fDisplayMode; }
  void SetScrollBarDisplayMode(const std::string& value) { Change(fDisplayMode, value); }
  void SetScrollBarFactory(ScrollBarSlot::Factory factory);
  double HideScrollBarAnimationDuration() const { return fSides.horizontal.bar.HideSeconds; }
  void SetHideScrollBarAnimationDuration(double seconds) {
    for (const Axis axis : kAxes) fSides[axis].bar.HideSeconds = seconds;
  }
  double ScrollStep(Axis axis) const { return fSides[axis].step; }  // of the bars' step buttons, in pixels;
  void SetScrollStep(Axis axis, double value);                      // an IViewPort knows its own
  const Ref<PropertyBag>& ScrollBarProperties(Axis axis) { return fSides[axis].bar.Properties.Get(); }

  // Of a content that is smaller than the window.
  const std::string& ContentAlign(Axis axis) const { return fSides[axis].align; }
  void SetContentAlign(Axis axis, const std::string& value) { Change(fSides[axis].align, value); }
  bool ClipContent() const { return fClipContent; }
  void SetClipContent(bool value) { Change(fClipContent, value); }
  ScrollFeel Feel;  // acts from the next drag or throw

  void Construct() override;
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;
  void advanceTime(double seconds) override;
  const Properties& Table() const override;

 protected:
  void Draw() override;

 private:
  struct Side {
    Side(Scroller& owner, Axis axis) : motion(owner.Feel), bar(owner, axis) {}
    ScrollMotion motion;
    ScrollBarSlot bar;
    std::string policy = "auto", align;
    double step = 1;
    double content = 0;  // its length
    double finger = 0;
  };

  void HearTouch(const platform::TouchEvent& event);
  void Press(const platform::Touch& touch);
  void CancelPresses();
  void Release();
  bool MayDrag(Axis axis) const;
  void Follow(Axis axis);
  void HasMoved();
  void Run() { platform::Runtime::Current().frames().add(RefTo(this)); }
  void Leave();
  void TurnWheel(const Point& inWindow, double delta);

  void Measure();
  void RefreshBars();
  void LimitPositions();
  void PlaceContent();
  double RoomTaken(Axis axis) const { return fSides[Across(axis)].bar.RoomTaken(); }

  Ref<DisplayObject> fViewPort;
  Connection fViewPortResize, fWheel;
  PerAxis<Side> fSides{{*this, Axis::HORIZONTAL}, {*this, Axis::VERTICAL}};
  ScrollBarSlot::Factory fMakeBar = [](Axis axis) { return Make<SimpleScrollBar>(axis); };
  std::string fDisplayMode = "float", fInteractionMode = "touch";
  bool fClipContent = true, fIsStopped = false;
  int fTouchId = -1;
  Point fPressedAt;
};

}  // namespace ui
