// The window in pixels, drawn above the GPU stage: the start-up screen, the log view and fields being typed
// in, with the keyboard, the wheel and plain clicks. It lives as long as its player.
#pragma once

#include "platform/display/Stage.h"
#include "platform/native/Keys.h"
#include "platform/native/Window.h"

namespace platform {

// What can have the keyboard.
class Typist {
 public:
  virtual ~Typist() = default;
  virtual void setFocused(bool isFocused) = 0;
  virtual bool takesPointer() const = 0;      // whether a press puts it in focus
  virtual void keyDown(KeyEvent& event) = 0;  // tells its listeners
  virtual void keyUp(KeyEvent& event) = 0;
  virtual void edit(const KeyEvent& event) = 0;  // what the key does unless prevented; repeats while held
  virtual void type(const std::string& text) = 0;
  virtual void compose(const std::string& text) = 0;  // shown at the caret until it is typed or withdrawn
  virtual void pressPointer(const Point& local, bool extendsSelection) = 0;
  virtual void dragPointer(const Point& local) = 0;
};

// What hears clicks on itself and on what it contains.
class Clickable {
 public:
  virtual ~Clickable() = default;
  Signal<> onClick;
};

class NativeButton : public Container, public Clickable {};

class NativeStage : public Stage {
 public:
  NativeStage() : Stage(800, 600) {}
  static Ref<NativeStage> Current();  // made at first use

  KeySignal onKeyDown, onKeyUp;          // a held key is heard once
  Signal<const Point&, double> onWheel;  // positive = away from the user, 40 a notch
  Signal<const Point&> onClick, onPointerMove;
  Signal<> onPointerLeave, onActivate, onDeactivate;

  const Point& pointer() const { return fPointer; }
  Window& window() const { return *fWindow; }

  // Typed text goes to the object in focus; null, or a click beside it, ends typing.
  const Ref<DisplayObject>& focus() const { return fFocus; }
  void setFocus(const Ref<DisplayObject>& object);

  // For hosts, from within events. A release comes after the GPU stage has heard of it.
  void setWindow(Ref<Window> window) { fWindow = std::move(window); }
  void keyDown(int code, bool ctrl = false, bool shift = false, bool isRepeat = false);
  void keyUp(int code, bool ctrl = false, bool shift = false);
  void type(const std::string& text);
  void compose(const std::string& text);
  void turnWheel(const Point& at, double delta);
  void movePointer(const Point& to);
  void leavePointer();
  void pressPointer(const Point& at, bool shift = false);
  void releasePointer(const Point& at);

 protected:
  void DoDispose() override;

 private:
  Ref<Typist> typist() const { return As<Typist>(fFocus); }

  Ref<Window> fWindow = Make<Window>();
  Ref<DisplayObject> fFocus;
  Weak<DisplayObject> fPressed;
  Point fPointer;
  int fPreventedKey = 0;
};

}  // namespace platform
