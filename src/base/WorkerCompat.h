#pragma once

namespace base {

// The game has one thread, natively and in a page. What could use a background worker asks here first.
struct WorkerCompat {
  static constexpr bool WorkersSupported() { return false; }
};

}  // namespace base
