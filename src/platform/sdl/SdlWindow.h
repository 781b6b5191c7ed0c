// A real window, as the native stage asks for it.
#pragma once

#include "platform/native/Window.h"
#include "platform/sdl/Clipboard.h"

struct SDL_Cursor;
struct SDL_Window;

namespace platform {

class SdlWindow : public Window {
 public:
  explicit SdlWindow(SDL_Window& window) : fWindow(window) {}
  ~SdlWindow() override;

  bool canFillScreen() const override;
  void setFullScreen(bool isFull) override;
  bool isFullScreen() const override;
  void setPointer(const std::string& name) override;
  std::string clipboard() override { return fClipboard.read(); }
  void setClipboard(const std::string& text) override { fClipboard.write(text); }
  void setTyping(std::optional<Rect> caret) override;

 private:
  SDL_Window& fWindow;
  Clipboard fClipboard;
  std::map<std::string, SDL_Cursor*> fCursors;
};

}  // namespace platform
