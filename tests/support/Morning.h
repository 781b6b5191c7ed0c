// What the servers of tests are told first, so that no day ends while a test runs: it is nine o'clock on the
// first of January 2026.
#pragma once

inline constexpr const char* kMorning = "{'do': 'clock', 'set': 1767258000000}";
