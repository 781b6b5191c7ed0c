#include "util/Bytes.h"

namespace util {

uint64_t ByteReader::Word(int count) {
  uint64_t word = 0;
  for (const char c : Take(size_t(count))) word = word << 8 | uint8_t(c);
  return word;
}

std::string_view ByteReader::Take(size_t count) {
  if (fIsBroken || count > Left()) {
    fIsBroken = true;
    fPosition = fBytes.size();
    return {};
  }
  fPosition += count;
  return fBytes.substr(fPosition - count, count);
}

}  // namespace util
