// Bits one after another, the most significant first: what the record formats are built on.
#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <stdexcept>

#include "util/Bytes.h"

namespace base {

using namespace util;

// The first byte is the highest; the same function reads and writes.
inline uint64_t BigEndian(uint64_t word) {
  static_assert(__BYTE_ORDER__ == __ORDER_LITTLE_ENDIAN__);
  return __builtin_bswap64(word);
}

class BitSink {
 public:
  // Appends 1 to 64 bits; the value must fit.
  void Put(uint64_t value, int bits) {
    fFree -= bits;
    if (fFree > 0)
      fWord |= value << fFree;
    else
      FinishWord(value);
  }
  void PutBytes(std::string_view bytes);
  void PutSink(const BitSink& other, int unit) {
    if (other.fCount) PutWords(other);
    const int rest = (64 - other.fFree + unit - 1) & -unit;
    if (rest) Put(other.fWord >> (64 - rest), rest);
  }

  int64_t Length() const { return int64_t(fFull.size() + 8 * fCount) * 8 + 64 - fFree; }
  int64_t ByteCount(int unit) const { return ((Length() + unit - 1) & -unit) / 8; }
  Bytes GetBytes(int unit) const;  // filled up with 0 to whole units of so many bits

 private:
  void FinishWord(uint64_t value);
  void PutWords(const BitSink& other);

  uint64_t fWord = 0;  // the last bits, from the top
  int fFree = 64;      // 1 to 64
  size_t fCount = 0;
  mutable std::array<uint64_t, 33> fWords;  // full ones and room for the last; most records need no more
  Bytes fFull;                              // what came before them
};

// Never leaves its bytes: a read past the end throws and takes no memory.
class BitSource {
 public:
  // The bits up to the next whole unit, which is a power of two, read as 0.
  BitSource(std::string_view bytes, int unit) : fBytes(bytes), fDataEnd(int64_t(bytes.size()) * 8) {
    EndAfter(int64_t(bytes.size()), unit);
  }

  int64_t Position() const { return fPosition; }
  int64_t Left() const { return fEnd - fPosition; }

  // The next 1 to 57 bits; 0 stands for those past the end.
  uint64_t Peek(int bits) const {
    if (fPosition + bits > fDataEnd || fBytes.size() < 8)
      return PeekNearEnd(fBytes, fPosition, fDataEnd, bits);
    const int64_t at = std::min(fPosition >> 3, int64_t(fBytes.size()) - 8);
    uint64_t word;
    std::memcpy(&word, fBytes.data() + at, 8);
    return BigEndian(word) << (fPosition - 8 * at) >> (64 - bits);
  }
  void Skip(int64_t bits) {
    Require(bits, 1);
    fPosition += bits;
  }
  uint64_t Take(int bits) {
    const uint64_t word = Peek(bits);
    Skip(bits);
    return word;
  }
  // The next bytes as a source of their own, without a copy.
  BitSource TakeSource(int64_t count, int unit) {
    BitSource part = *this;
    Skip(8 * count);
    part.EndAfter(count, unit);
    return part;
  }
  void TakeBytes(char* to, int64_t count);
  Bytes BytesFrom(int64_t position) const;

  // Throws unless so many items of so many bits are left; neither has more than 32 bits itself.
  void Require(int64_t count, int64_t bits) const {
    if (count * bits > Left()) ThrowPastEnd();
  }

 private:
  void EndAfter(int64_t bytes, int unit) {
    fDataEnd = std::min(fDataEnd, fPosition + 8 * bytes);
    fEnd = fPosition + ((8 * bytes + unit - 1) & -unit);
  }
  // Static, so that a source can live in registers.
  static uint64_t PeekNearEnd(std::string_view bytes, int64_t position, int64_t end, int bits);
  [[noreturn]] static void ThrowPastEnd();

  std::string_view fBytes;
  int64_t fPosition = 0, fDataEnd, fEnd;  // in bits; what lies between the two ends reads as 0
};

}  // namespace base
