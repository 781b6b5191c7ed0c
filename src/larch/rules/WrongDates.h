// A game that began without network goes by the device's date, which may be wrong. When the server's time is
// known, what has begun in the future begins now, so nobody waits for days.
#pragma once

namespace larch {

struct WrongDates {
  static void Mend();
  static void MendWhenOnline();  // now, and whenever the line comes back
};

}  // namespace larch
