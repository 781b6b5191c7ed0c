// One of the two bars of a scroller. A floating one lies over the content and shows while that moves, or
// while the mouse is on it; a fixed one stands beside the content and takes room.
#pragma once

#include "platform/Tween.h"
#include "ui/scroll/SimpleScrollBar.h"

namespace ui {

class ScrollBarSlot {
 public:
  using Factory = std::function<Ref<SimpleScrollBar>(Axis)>;
  ScrollBarSlot(UIControl& scroller, Axis axis) : Properties(scroller), fScroller(scroller), fAxis(axis) {}

  PartProperties Properties;
  std::function<void(double)> OnMove;  // a person moved the bar
  double HideSeconds = 0.2;            // of a floating one

  void Make(const Factory& factory);
  void Remove();
  bool Exists() const { return bool(fBar); }
  void SetLook(bool isFloating, bool takesPointer);

  void ShowRange(double position, double max, double page, double step);
  void Place(double roomOfOther);
  double Thickness() const { return fBar ? LengthOf(*fBar, Across(fAxis)) : 0; }
  double RoomTaken() const { return fTakesRoom ? Thickness() : 0; }
  bool TakeRoom(bool value);  // gives whether that is news

  void Show();
  void Hide(double delaySeconds = 0);

 private:
  void HearTouch(const platform::TouchEvent& event);

  UIControl& fScroller;
  const Axis fAxis;
  Ref<SimpleScrollBar> fBar;
  Ref<platform::Tween> fFade;
  bool fIsFloating = true, fTakesRoom = false, fIsTelling = false;
};

}  // namespace ui
