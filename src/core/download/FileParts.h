// What has arrived of a large file. It stays on the device until the file is whole, also when the game ends
// meanwhile, and is good for that one file only: the same address, the same size.
#pragma once

#include "platform/data/Files.h"

namespace core {

using namespace util;

inline platform::Folder& Storage() { return platform::Files::Current().storage(); }

class FileParts {
 public:
  struct Range {
    int64_t from, to;  // the last byte is part of it
    int64_t Length() const { return to - from + 1; }
  };
  static std::vector<Range> Plan(int64_t size);

  FileParts(std::string url, std::string fileName) : fUrl(std::move(url)), fFile(std::move(fileName)) {}

  std::vector<Range> Open(int64_t size);  // gives what is missing
  bool Keep(const Range& range, const Bytes& bytes);
  int64_t Loaded() const { return fLoaded; }
  bool Join();  // writes the whole file; false when a part went missing, or there is no room
  bool HasAll() const;

 private:
  std::string PathOf(const Range& range) const;

  std::string fUrl, fFile;
  std::vector<Range> fPlan;
  int64_t fLoaded = 0;
};

}  // namespace core
