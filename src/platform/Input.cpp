#include "platform/Input.h"

#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "platform/native/NativeStage.h"

namespace platform {

constexpr double kWheelUnitsANotch = 40, kFarAway = 10000;

// The first finger serves the native stage as a mouse.
static bool IsPointer(int finger) { return finger <= 1; }

static void Touch(int finger, const Point& at, void (Touches::*what)(int, const Point&)) {
  Display& display = Display::Current();
  if (display.touches()) (display.touches()->*what)(finger, display.toStage(at));
}

void Input::Post(std::function<void()> event) {
  fLastMove = nullptr;
  Runtime::Current().post(std::move(event));
}

void Input::PostWindowEvent(std::function<void()> event) {
  fLastMove = nullptr;
  Runtime::Current().postWindowEvent(std::move(event));
}

void Input::moveFinger(int finger, const Point& to) {
  if (fLastMove && fLastMove->finger == finger) {
    fLastMove->to = to;
    return;
  }
  const Ref<Move> move = Make<Move>(finger, to);
  Post([this, move] {
    if (fLastMove == move) fLastMove = nullptr;
    Touch(move->finger, move->to, &Touches::move);
    if (IsPointer(move->finger)) NativeStage::Current()->movePointer(move->to);
  });
  fLastMove = move;
}

void Input::pressFinger(int finger, const Point& at, bool shift) {
  fPressed.insert(finger);
  Post([=] {
    Touch(finger, at, &Touches::press);
    if (IsPointer(finger)) NativeStage::Current()->pressPointer(at, shift);
  });
}

void Input::releaseFinger(int finger, const Point& at) {
  fPressed.erase(finger);
  Post([=] {
    Touch(finger, at, &Touches::release);
    if (IsPointer(finger)) NativeStage::Current()->releasePointer(at);
  });
}

void Input::leavePointer() {
  Post([] {
    if (Touches* touches = Display::Current().touches()) touches->leave();
    NativeStage::Current()->leavePointer();
  });
}

void Input::turnWheel(const Point& at, double notches) {
  Post([=] { NativeStage::Current()->turnWheel(at, notches * kWheelUnitsANotch); });
}

void Input::pressKey(int code, const KeyModifiers& m) {
  Post([=] { NativeStage::Current()->keyDown(code, m.ctrl, m.shift, m.isRepeat); });
}
void Input::releaseKey(int code, const KeyModifiers& m) {
  Post([=] { NativeStage::Current()->keyUp(code, m.ctrl, m.shift); });
}
void Input::type(const std::string& text) {
  Post([=] { NativeStage::Current()->type(text); });
}
void Input::compose(const std::string& text) {
  Post([=] { NativeStage::Current()->compose(text); });
}

void Input::resize(int width, int height) {
  PostWindowEvent([=] { NativeStage::Current()->resize(width, height); });
}
void Input::activate() {
  PostWindowEvent([] { NativeStage::Current()->onActivate.dispatchEach(Delivered); });
}
void Input::deactivate() {
  for (const int finger : std::set(fPressed)) releaseFinger(finger, {-kFarAway, -kFarAway});
  PostWindowEvent([] { NativeStage::Current()->onDeactivate.dispatchEach(Delivered); });
}

}  // namespace platform
