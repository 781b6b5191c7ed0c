#include "util/Machine.h"

#include <chrono>
#include <cstdio>
#include <ctime>

#include "util/Context.h"

namespace util {

static int64_t SystemOffset(int64_t utcMs) {
  const std::time_t at = std::time_t(utcMs / 1000);
  std::tm local{};
  localtime_r(&at, &local);
  return int64_t(local.tm_gmtoff) * 1000;
}

Machine::Machine()
    : wallMs([] {
        using namespace std::chrono;
        return int64_t(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
      }),
      utcOffsetMs(SystemOffset),
      debugLine([](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); }),
      stackTrace([] { return std::string("(no stack trace here)"); }) {}

Machine& Machine::Current() { return Context::Of<Machine>(); }

}  // namespace util
