// Everything that a person does at the machine, as events of the next turn: for hosts and for scripts alike.
//
//   Input::Current().pressPointer({100, 50});
//   Input::Current().releasePointer({100, 50});
//   Runtime::Current().advance(20);
//
// Places are pixels of the window. The GPU stage hears of the pointer first, then the native stage above it.
#pragma once

#include <set>

#include "platform/display/Geometry.h"
#include "platform/native/Keys.h"

namespace platform {

struct KeyModifiers {
  bool ctrl = false, shift = false, isRepeat = false;
};

class Input {
 public:
  static Input& Current() { return Context::Of<Input>(); }

  void movePointer(const Point& to) { moveFinger(0, to); }
  void pressPointer(const Point& at, bool shift = false) { pressFinger(0, at, shift); }
  void releasePointer(const Point& at) { releaseFinger(0, at); }
  void leavePointer();                              // out of the window
  void turnWheel(const Point& at, double notches);  // positive = away from the person

  // Numbered from 1. Moves that follow each other within a turn become one.
  void pressFinger(int finger, const Point& at, bool shift = false);
  void moveFinger(int finger, const Point& to);
  void releaseFinger(int finger, const Point& at);

  void pressKey(int code, const KeyModifiers& modifiers = {});  // see Key
  void releaseKey(int code, const KeyModifiers& modifiers = {});
  void type(const std::string& text);
  void compose(const std::string& text);  // letters that are not typed yet

  void resize(int width, int height);
  void activate();
  void deactivate();  // lets go of all that is pressed, outside of everything: its release may never be heard

 private:
  void Post(std::function<void()> event);
  void PostWindowEvent(std::function<void()> event);

  struct Move {
    Move(int f, const Point& p) : finger(f), to(p) {}
    int finger;
    Point to;
  };
  Ref<Move> fLastMove;     // while nothing else has happened
  std::set<int> fPressed;  // fingers
};

}  // namespace platform
