#include "base/record/BitStream.h"

namespace base {

void BitSink::PutBytes(std::string_view bytes) {
  for (; bytes.size() >= 8; bytes.remove_prefix(8)) {
    uint64_t word;
    std::memcpy(&word, bytes.data(), 8);
    Put(BigEndian(word), 64);
  }
  for (const char byte : bytes) Put(uint8_t(byte), 8);
}

void BitSink::PutWords(const BitSink& other) {
  PutBytes(other.fFull.Text());
  for (size_t i = 0; i < other.fCount; ++i) Put(BigEndian(other.fWords[i]), 64);
}

// Takes what still fits of the last value and begins a new word with its rest.
void BitSink::FinishWord(uint64_t value) {
  if (fCount == fWords.size() - 1) {
    fFull.Append({reinterpret_cast<const char*>(fWords.data()), 8 * fCount});
    fCount = 0;
  }
  fWords[fCount++] = BigEndian(fWord | value >> -fFree);
  fWord = fFree < 0 ? value << (64 + fFree) : 0;
  fFree += 64;
}

Bytes BitSink::GetBytes(int unit) const {
  fWords[fCount] = BigEndian(fWord);
  const uint8_t* last = reinterpret_cast<const uint8_t*>(fWords.data());
  const size_t count = size_t(ByteCount(unit)) - fFull.size();
  if (fFull.empty()) return Bytes(last, last + count);
  Bytes bytes = fFull;
  bytes.insert(bytes.end(), last, last + count);
  return bytes;
}

void BitSource::TakeBytes(char* to, int64_t count) {
  Require(count, 8);
  for (; count >= 7; count -= 7, to += 7) {
    const uint64_t word = BigEndian(Take(56) << 8);
    std::memcpy(to, &word, 7);
  }
  while (count-- > 0) *to++ = char(Take(8));
}

Bytes BitSource::BytesFrom(int64_t position) const {
  BitSource from = *this;
  from.fPosition = position;
  Bytes bytes(size_t(std::max<int64_t>(fDataEnd - position, 0)) / 8);
  from.TakeBytes(reinterpret_cast<char*>(bytes.data()), int64_t(bytes.size()));
  return bytes;
}

uint64_t BitSource::PeekNearEnd(std::string_view bytes, int64_t position, int64_t end, int bits) {
  uint64_t word = 0;
  for (; bits > 0; --bits, ++position) {
    const int byte = position < end ? uint8_t(bytes[size_t(position / 8)]) : 0;
    word = word << 1 | (byte >> (7 - position % 8) & 1);
  }
  return word;
}

void BitSource::ThrowPastEnd() { throw std::out_of_range("The record ends before its fields do"); }

}  // namespace base
