// One file that is always there whole: two are written in turn, each with its number and a fingerprint. After
// a power cut, on a full disk, or when one is damaged, the other one still counts.
#pragma once

#include "platform/data/Files.h"

namespace platform {

class TwinFile {
 public:
  explicit TwinFile(std::string name) : fName(std::move(name)) {}  // in the storage directory

  std::optional<Bytes> read();                  // the latest that is sound
  bool hasTwin() const { return fSound == 2; }  // then; otherwise one more damage would lose it
  bool write(Bytes bytes);                      // false when it wasn't kept; what was there before still is

 private:
  std::string Name(uint64_t number) const { return fName + (number % 2 ? "-1" : "-0"); }

  std::string fName;
  uint64_t fNumber = 0;  // of the one that counts
  int fSound = 0;        // files
};

}  // namespace platform
