// The two formats of bit-packed records. Player data, lists and offers are BitVectors; the records of the
// service are DBitArrays. They differ in a value that isn't there, in the sign of zero and in what fills up
// the end.
#pragma once

#include "base/record/BitReader.h"
#include "base/record/BitWriter.h"

namespace base {

struct BitVector {
  using Writer = BitWriter<BitVector>;
  using Reader = BitReader<BitVector>;
  static constexpr bool kNullIsWide = false, kZeroIsPositive = true;
  static constexpr int kUnit = 32;  // bits
};

struct DBitArray {
  using Writer = BitWriter<DBitArray>;
  using Reader = BitReader<DBitArray>;
  static constexpr bool kNullIsWide = true, kZeroIsPositive = false;
  static constexpr int kUnit = 8;
};

}  // namespace base
