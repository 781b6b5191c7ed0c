// What the native stage asks of the window it fills. A real one, or the page, overrides what it can do; this
// one, without a screen, remembers.
#pragma once

#include "platform/display/Geometry.h"
#include "util/util.h"

namespace platform {

using namespace util;

class Window {
 public:
  virtual ~Window() = default;

  virtual bool canFillScreen() const { return true; }
  virtual void setFullScreen(bool isFull) { fIsFullScreen = isFull; }  // throws when refused
  virtual bool isFullScreen() const { return fIsFullScreen; }
  virtual void setPointer(const std::string& name) { fPointer = name; }  // "auto", "button", "ibeam"
  const std::string& pointer() const { return fPointer; }

  virtual std::string clipboard() { return fClipboard; }
  virtual void setClipboard(const std::string& text) { fClipboard = text; }
  // Typed text is wanted from now on, near this place in the window; none ends it.
  virtual void setTyping(std::optional<Rect> /*caret*/) {}
  virtual void leave() { fHasLeft = true; }  // ends the program
  bool hasLeft() const { return fHasLeft; }

 protected:
  std::string fPointer = "auto";

 private:
  std::string fClipboard;
  bool fIsFullScreen = false, fHasLeft = false;
};

}  // namespace platform
