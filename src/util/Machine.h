// What this floor needs of the machine. The platform fills it in for each player; until then the
// machine's own clock and standard error serve.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace util {

struct Machine {
  std::function<int64_t()> wallMs;                         // since 1970 UTC
  std::function<int64_t(int64_t utcMs)> utcOffsetMs;       // of the local time zone at that moment
  std::function<void(const std::string& line)> debugLine;  // one call, one line; no secrets
  std::function<std::string()> stackTrace;

  Machine();
  static Machine& Current();
};

}  // namespace util
