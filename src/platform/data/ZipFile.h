// A zip file on the disk, as the asset packs of devices come. A browser has none: there every file is
// refused.
#pragma once

#include "platform/data/Result.h"

struct zip;

namespace platform {

class ZipFile {
 public:
  static Result<Ref<ZipFile>> Open(const std::string& path);

  struct Entry {
    std::string path;  // as the file says: it may lead anywhere, which Folder refuses
    bool isFolder;
    uint64_t index;
  };
  const std::vector<Entry>& entries() const { return fEntries; }
  Result<Bytes> read(const Entry& entry) const;

 private:
  Ref<zip> fZip;
  std::vector<Entry> fEntries;
};

}  // namespace platform
