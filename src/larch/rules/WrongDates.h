// A game that began without network goes by the device's date, which may be wrong. When the server's time is
// known, what has begun in the future begins now, so nobody waits for days.
#pragma once

#include <cstdint>

namespace larch {

struct WrongDates {
  static constexpr int64_t DRIFT = 60000;  // ms, of a clock that is right
  static void Mend();
  static void MendWhenOnline();  // now, and whenever the line comes back
};

}  // namespace larch
