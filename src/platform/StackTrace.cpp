#include "platform/StackTrace.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#else
#include <dlfcn.h>
#include <execinfo.h>

#include <cstring>
#include <exception>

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

namespace {

struct Frames {
  void* at[48];
  int count = 0;
  void Take() { count = backtrace(at, 48); }
};

struct LastThrow {
  void* error = nullptr;
  Frames frames;
};
thread_local LastThrow lastThrow;

}  // namespace

std::string StackTrace() {
  const std::exception_ptr handled = std::current_exception();
  void* error;
  static_assert(sizeof handled == sizeof error);
  std::memcpy(&error, &handled, sizeof error);  // it holds nothing else

  Frames frames = lastThrow.frames;
  if (!error || error != lastThrow.error) frames.Take();
  std::string text;
  for (int i = 1; i < frames.count; ++i) {
    Dl_info function = {};
    if (!dladdr(frames.at[i], &function) || !function.dli_sname) continue;  // has no name outside its file
    text += "  " + util::Demangled(function.dli_sname) + "\n";
  }
  return text;
}
#endif

}  // namespace platform

#ifndef __EMSCRIPTEN__
// Every throw comes by here on its way to the C++ library.
extern "C" [[noreturn]] void __cxa_throw(void* error, void* type, void (*destroy)(void*)) {
  using Throw = void (*)(void*, void*, void (*)(void*));
  static const Throw next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  platform::lastThrow.error = error;
  platform::lastThrow.frames.Take();
  next(error, type, destroy);
  __builtin_unreachable();
}
#endif
