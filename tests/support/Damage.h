// Damaged copies of a small sample, the same ones in every run: cut, changed, doubled and with forged
// lengths.
#pragma once

#include <gtest/gtest.h>

#include <ctime>
#include <random>

#include "util/util.h"

// Each copy goes to `read`, which must return, and soon.
template <class F>
void ReadDamaged(const util::Bytes& sample, int copies, F read) {
  util::Log::SetIsDebugging(false);  // no stack trace for each of thousands
  std::mt19937 random(1);
  const auto below = [&random](size_t end) { return size_t(random() % std::max<size_t>(end, 1)); };
  const uint8_t extremes[] = {0, 1, 0x7F, 0x80, 0xFE, 0xFF};
  for (int i = 0; i < copies; ++i) {
    util::Bytes bytes = sample;
    for (size_t changes = 1 + below(4); changes > 0 && !bytes.empty(); --changes) {
      const auto at = bytes.begin() + int64_t(below(bytes.size()));
      const size_t length = std::min<size_t>(1 + below(8), size_t(bytes.end() - at));
      switch (below(5)) {
        case 0: *at ^= uint8_t(1 << below(8)); break;
        case 1: std::fill_n(at, length, extremes[below(6)]); break;
        case 2: bytes.erase(at, at + int64_t(length)); break;
        case 3: bytes.insert(at, length, uint8_t(random())); break;
        case 4: bytes.erase(below(4) ? at + int64_t(length) : at, bytes.end()); break;
      }
    }
    const std::clock_t start = std::clock();  // what others do on this machine doesn't count
    read(bytes);
    ASSERT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC) << "copy " << i;
  }
}
