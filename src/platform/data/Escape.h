// The way out of a C library that reports a failure in a callback which may not return. What runs inside
// run() is left by longjmp: it holds plain data and calls nothing but the library.
#pragma once

#include <csetjmp>
#include <cstdio>

namespace platform {

struct Escape {
  std::jmp_buf target;
  char error[200] = "";

  template <class F>
  bool run(F steps) {
    if (setjmp(target)) return false;
    steps();
    return true;
  }
  [[noreturn]] void leave(const char* message) {
    std::snprintf(error, sizeof error, "%s", message);
    std::longjmp(target, 1);
  }
};

}  // namespace platform
