#include "platform/sdl/Clipboard.h"

#include <SDL.h>

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

namespace platform {

#ifdef __EMSCRIPTEN__
// clang-format off
EM_JS(void, KeepPastes, (), {
  if (Module.lastPaste !== undefined) return;
  Module.lastPaste = "";
  // Comes after its key has been pressed, and before the turn that hears of the key.
  document.addEventListener("paste", (event) => {
    Module.lastPaste = event.clipboardData.getData("text/plain");
  });
  // SDL holds every key with Ctrl back from the browser, which then wouldn't paste.
  const isPaste = (event) => (event.ctrlKey || event.metaKey) && event.keyCode == 86;
  window.addEventListener("keydown", (event) => {
    if (isPaste(event)) event.preventDefault = () => {};
  }, true);
});
EM_JS(int, PasteSize, (), { return lengthBytesUTF8(Module.lastPaste) + 1; });
EM_JS(void, CopyPaste, (char* text, int size), { stringToUTF8(Module.lastPaste, text, size); });
EM_JS(void, Copy, (const char* text), {
  Module.lastPaste = UTF8ToString(text);
  if (navigator.clipboard) navigator.clipboard.writeText(Module.lastPaste).catch(() => {});
});
// clang-format on

Clipboard::Clipboard() { KeepPastes(); }

std::string Clipboard::read() const {
  std::string text(size_t(PasteSize()), '\0');
  CopyPaste(text.data(), int(text.size()));
  text.pop_back();
  return text;
}

void Clipboard::write(const std::string& text) { Copy(text.c_str()); }

#else

Clipboard::Clipboard() {}

std::string Clipboard::read() const {
  char* const text = SDL_GetClipboardText();
  const std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void Clipboard::write(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
#endif

}  // namespace platform
