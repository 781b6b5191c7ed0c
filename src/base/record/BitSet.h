// One bit for each sample of a picture, in words: the first bit is the highest of the first word.
#pragma once

#include <cstdint>
#include <vector>

#include "util/Bytes.h"

namespace base {

class BitSet {
 public:
  BitSet() = default;
  explicit BitSet(const util::Bytes& bytes) {
    for (const uint8_t byte : bytes)
      for (int bit = 7; bit >= 0; --bit) Add1(byte >> bit & 1);
  }
  static BitSet FromRaw(std::vector<uint32_t> words) {
    BitSet set;
    set.fWords = std::move(words);
    return set;
  }
  const std::vector<uint32_t>& Raw() const { return fWords; }

  void Resize(size_t bits) { fWords.resize((bits + 31) / 32); }
  void Set1Pos(size_t i) { fWords.at(i / 32) |= 0x80000000u >> i % 32; }
  bool Get1Pos(size_t i) const { return i / 32 < fWords.size() && fWords[i / 32] & 0x80000000u >> i % 32; }

  // One after another, and back.
  void Add1(bool bit) {
    if (fLength / 32 == fWords.size()) fWords.push_back(0);
    if (bit) Set1Pos(fLength);
    ++fLength;
  }
  bool Get1() { return Get1Pos(fPosition++); }
  util::Bytes GetBytes() const {
    util::Bytes bytes;
    for (const uint32_t word : fWords) bytes.AppendWord(word, 4);
    return bytes;
  }

 private:
  size_t fLength = 0, fPosition = 0;
  std::vector<uint32_t> fWords;
};

}  // namespace base
