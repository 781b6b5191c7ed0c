// An integer that never lies in memory as itself, so that nobody finds a balance by searching for its digits.
// Held as the first 36 bits of a record: a false, then the number with its sign.
#pragma once

#include "util/util.h"

namespace base {

using namespace util;

class SafeInt {
 public:
  SafeInt(int32_t value = 0) { SetValue(value); }

  int32_t Value() const {
    const uint32_t magnitude = uint32_t(fRecord >> 28);
    return int32_t(fRecord >> 60 & 1 ? magnitude : 0 - magnitude);
  }
  void SetValue(int32_t value) {
    const uint64_t magnitude = value < 0 ? 0 - uint32_t(value) : uint32_t(value);
    fRecord = uint64_t(value >= 0) << 60 | magnitude << 28;
  }
  operator int32_t() const { return Value(); }

 private:
  uint64_t fRecord;
};

}  // namespace base
