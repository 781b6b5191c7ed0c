// One bit for each sample of a picture, in words: the first bit is the highest of the first word.
#pragma once

#include <cstdint>
#include <vector>

namespace base {

class BitSet {
 public:
  static BitSet FromRaw(std::vector<uint32_t> words) {
    BitSet set;
    set.fWords = std::move(words);
    return set;
  }
  const std::vector<uint32_t>& Raw() const { return fWords; }

  void Resize(size_t bits) { fWords.resize((bits + 31) / 32); }
  void Set1Pos(size_t i) { fWords.at(i / 32) |= 0x80000000u >> i % 32; }
  bool Get1Pos(size_t i) const { return i / 32 < fWords.size() && fWords[i / 32] & 0x80000000u >> i % 32; }

 private:
  std::vector<uint32_t> fWords;
};

}  // namespace base
