#include "platform/sdl/SdlWindow.h"

#include <SDL.h>

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

namespace platform {

SdlWindow::~SdlWindow() {
  for (const auto& [name, cursor] : fCursors) SDL_FreeCursor(cursor);
}

#ifdef __EMSCRIPTEN__
EM_JS(int, MayFillScreen, (), { return document.fullscreenEnabled; });
bool SdlWindow::canFillScreen() const { return MayFillScreen(); }
#else
bool SdlWindow::canFillScreen() const { return true; }
#endif

bool SdlWindow::isFullScreen() const { return SDL_GetWindowFlags(&fWindow) & SDL_WINDOW_FULLSCREEN; }

void SdlWindow::setFullScreen(bool isFull) {
  if (isFull && !canFillScreen()) throw std::runtime_error("Full screen is not allowed to this page");
  if (SDL_SetWindowFullscreen(&fWindow, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0)
    throw std::runtime_error(std::string("Full screen was refused: ") + SDL_GetError());
}

void SdlWindow::setPointer(const std::string& name) {
  fPointer = name;
  SDL_Cursor*& cursor = fCursors[name];
  if (!cursor)
    cursor = SDL_CreateSystemCursor(name == "button"  ? SDL_SYSTEM_CURSOR_HAND
                                    : name == "ibeam" ? SDL_SYSTEM_CURSOR_IBEAM
                                                      : SDL_SYSTEM_CURSOR_ARROW);
  SDL_SetCursor(cursor);
}

#ifndef __EMSCRIPTEN__  // for pages see PageTyping.cpp
void SdlWindow::setTyping(std::optional<Rect> caret) {
  if (!caret) return SDL_StopTextInput();
  const SDL_Rect rect{int(caret->x), int(caret->y), int(caret->width), int(caret->height)};
  SDL_SetTextInputRect(&rect);
  SDL_StartTextInput();
}
#endif

}  // namespace platform
