// Follows the pointer and the fingers over a stage and tells the objects that they touch.
#pragma once

#include "platform/display/Stage.h"
#include "platform/display/Touch.h"

namespace platform {

class Touches {
 public:
  static constexpr int kMouse = 0;

  explicit Touches(const Ref<Stage>& stage) : fStage(stage) {}

  struct Kind {
    bool hovers = true;    // a mouse that isn't pressed; else it is just another finger
    bool isMulti = false;  // several touches at once
  };
  void setKind(const Kind& kind) { fKind = kind; }

  // In stage units.
  void press(int id, const Point& at);
  void move(int id, const Point& at);
  void release(int id, const Point& at);
  void leave();    // the mouse has left the window
  void refresh();  // every tick: the display may have changed under a still pointer

  const std::vector<Touch>& current() const { return fTouches; }
  Signal<TouchEvent&> onTouch;  // before the display tree hears it

 private:
  using Chain = std::vector<Ref<DisplayObject>>;
  Chain ChainAt(const Point& at) const;
  Touch* Find(int id);
  void Change(int id, TouchPhase phase, const Point& at);
  Chain MoveMouse(const std::optional<Point>& to, Chain found);
  void Tell(Chain left, const Chain& chain);

  Weak<Stage> fStage;
  Kind fKind;
  std::vector<Touch> fTouches;
  std::optional<Point> fMouse;  // while it is over the window
  Chain fUnderMouse;            // also while it is pressed and its touch belongs to others
  uint64_t fSeen = 0;
};

}  // namespace platform
