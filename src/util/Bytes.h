// A byte array, and a reader that never leaves it. Words are big-endian.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace util {

struct Bytes : std::vector<uint8_t> {
  using vector::vector;
  explicit Bytes(std::string_view text) : vector(text.begin(), text.end()) {}

  std::string_view Text() const { return {reinterpret_cast<const char*>(data()), size()}; }
  void Append(std::string_view text) { insert(end(), text.begin(), text.end()); }
  void Append(const Bytes& bytes) { insert(end(), bytes.begin(), bytes.end()); }
  // The lowest `count` bytes of a word, highest first.
  void AppendWord(uint64_t word, int count) {
    while (count-- > 0) push_back(uint8_t(word >> (8 * count)));
  }
};

// After the first read past the end every read gives 0 or nothing and IsBroken() is true.
class ByteReader {
 public:
  explicit ByteReader(const Bytes& bytes) : ByteReader(bytes.Text()) {}
  explicit ByteReader(std::string_view bytes) : fBytes(bytes) {}

  size_t Position() const { return fPosition; }
  size_t Left() const { return fBytes.size() - fPosition; }
  bool IsBroken() const { return fIsBroken; }

  uint64_t Word(int count);
  std::string_view Take(size_t count);

 private:
  std::string_view fBytes;
  size_t fPosition = 0;
  bool fIsBroken = false;
};

}  // namespace util
