/*
 * Passes keys, typed text, wheel and pointer from the host to the object in focus and to the
 * stage's listeners. A press picks the focus, moves afterwards drag in it, and a release over the
 * pressed object makes a click. One stage is kept for each context.
 */
#include "platform/native/NativeStage.h"

#include "platform/Runtime.h"

namespace platform {

Ref<NativeStage> NativeStage::Current() {
  struct Statics {
    Ref<NativeStage> stage;
  };
  Ref<NativeStage>& stage = Context::Of<Statics>().stage;
  if (!stage) stage = Make<NativeStage>();
  return stage;
}

void NativeStage::setFocus(const Ref<DisplayObject>& object) {
  const Ref<DisplayObject> next = As<Typist>(object) && object->stage().get() == this ? object : nullptr;
  if (next == fFocus) return;
  const Ref<Typist> former = typist();
  // The new focus is in place before anyone is told, so a listener that asks during these calls
  // sees it, and one that sets another focus isn't overruled afterwards.
  fFocus = next;
  if (!next) fWindow->setTyping(std::nullopt);
  if (former) former->setFocused(false);
  if (next && next == fFocus) typist()->setFocused(true);  // unless a listener moved it on
}

void NativeStage::keyDown(int code, bool ctrl, bool shift, bool isRepeat) {
  KeyEvent event(code, ctrl, shift);
  // Listeners hear only the first press, so their verdict is kept for the repeats: if they prevent
  // 13, each repeated 13 ends below until another fresh press replaces the verdict.
  if (!isRepeat) {
    if (const Ref<Typist> inFocus = typist()) inFocus->keyDown(event);
    onKeyDown.dispatch(event);
    fPreventedKey = event.isPrevented() ? code : 0;
  }
  if (code == fPreventedKey) return;  // held keys too
  // The focus is looked up again because a listener may have moved it; the key then edits the new
  // object.
  if (const Ref<Typist> inFocus = typist()) inFocus->edit(event);
  if (code == Key::BACK) fWindow->leave();
}

void NativeStage::keyUp(int code, bool ctrl, bool shift) {
  KeyEvent event(code, ctrl, shift);
  if (const Ref<Typist> inFocus = typist()) inFocus->keyUp(event);
  onKeyUp.dispatch(event);
}

void NativeStage::type(const std::string& text) {
  if (const Ref<Typist> inFocus = typist()) inFocus->type(text);
}

void NativeStage::compose(const std::string& text) {
  if (const Ref<Typist> inFocus = typist()) inFocus->compose(text);
}

void NativeStage::turnWheel(const Point& at, double delta) {
  fPointer = at;
  onWheel.dispatchEach(Delivered, at, delta);
}

void NativeStage::movePointer(const Point& to) {
  fPointer = to;
  const Ref<DisplayObject> pressed = fPressed.lock();
  if (pressed && pressed == fFocus) typist()->dragPointer(pressed->globalToLocal(to));
  onPointerMove.dispatchEach(Delivered, to);
}

void NativeStage::leavePointer() { onPointerLeave.dispatchEach(Delivered); }

void NativeStage::pressPointer(const Point& at, bool shift) {
  fPointer = at;
  const Ref<DisplayObject> hit = hitTest(at, true);
  fPressed = hit;
  const Ref<Typist> pressed = As<Typist>(hit);
  setFocus(pressed && pressed->takesPointer() ? hit : nullptr);
  if (fFocus) typist()->pressPointer(fFocus->globalToLocal(at), shift);
}

void NativeStage::releasePointer(const Point& at) {
  fPointer = at;
  const Ref<DisplayObject> hit = hitTest(at, true), pressed = fPressed.lock();
  fPressed = {};
  // A press and a release that both hit nothing are equal too, so the stage's own click is still
  // heard there.
  if (hit != pressed) return;
  for (Ref<DisplayObject> object = hit; object; object = object->parent())
    if (const Ref<Clickable> clickable = As<Clickable>(object)) clickable->onClick.dispatchEach(Delivered);
  onClick.dispatchEach(Delivered, at);
}

void NativeStage::DoDispose() {
  setFocus(nullptr);
  Stage::DoDispose();
}

}  // namespace platform
