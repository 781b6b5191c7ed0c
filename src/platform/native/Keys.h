// Keys as the native stage reports them.
#pragma once

#include "platform/Runtime.h"

namespace platform {

struct Key {
  static constexpr int BACKSPACE = 8, TAB = 9, ENTER = 13, ESCAPE = 27, SPACE = 32, END = 35, HOME = 36,
                       LEFT = 37, UP = 38, RIGHT = 39, DOWN = 40, DELETE = 46, F1 = 112, MENU = 16777234,
                       BACK = 16777238, SEARCH = 16777247;
};

class KeyEvent {
 public:
  explicit KeyEvent(int c, bool hasCtrl = false, bool hasShift = false)
      : code(c), ctrl(hasCtrl), shift(hasShift) {}
  const int code;
  const bool ctrl, shift;

  void preventDefault() { fIsPrevented = true; }  // the field doesn't take the key, Back doesn't leave
  bool isPrevented() const { return fIsPrevented; }
  void stopImmediate() { fIsStopped = true; }  // no further listener hears it
  bool isStopped() const { return fIsStopped; }

 private:
  bool fIsPrevented = false, fIsStopped = false;
};

class KeySignal {
 public:
  // Higher priorities first, equal ones in order of subscription.
  template <class F>
  Connection add(F listener, int priority = 0) {
    return fSignal.addWithPriority(priority, std::move(listener));
  }
  void dispatch(KeyEvent& event) const {
    const auto deliver = [&](const auto& call) {
      if (!event.isStopped()) Runtime::Current().deliver(call);
    };
    fSignal.dispatchEach(deliver, event);
  }

 private:
  Signal<KeyEvent&> fSignal;
};

}  // namespace platform
