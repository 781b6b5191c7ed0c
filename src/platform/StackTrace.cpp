#include "platform/StackTrace.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#else
#include <dlfcn.h>
#include <execinfo.h>

#include "util/Class.h"
#endif

namespace platform {

#ifdef __EMSCRIPTEN__
std::string StackTrace() {
  std::string text(size_t(emscripten_get_callstack(EM_LOG_JS_STACK, nullptr, 0)), '\0');
  emscripten_get_callstack(EM_LOG_JS_STACK, text.data(), int(text.size()));
  return text.c_str();
}
#else
std::string StackTrace() {
  void* frames[48];
  const int count = backtrace(frames, 48);
  std::string text;
  for (int i = 1; i < count; ++i) {
    Dl_info function = {};
    if (!dladdr(frames[i], &function) || !function.dli_sname) continue;  // has no name outside its file
    text += "  " + util::Demangled(function.dli_sname) + "\n";
  }
  return text;
}
#endif

}  // namespace platform
