// A folder of made files that remembers what each was made from: the words that asked for it, and what was
// read in the tables meanwhile. Only what has changed is made again.
#pragma once

#include "content/tool/Tables.h"

namespace content {

using namespace util;

class Ledger {
 public:
  Ledger(std::string folder, const Tables& tables);

  // May be called from several threads, for different files.
  void Keep(const std::string& path, const std::string& recipe, const std::function<Bytes()>& make);
  bool IsCurrent(const std::string& path, const std::string& recipe) const;
  void Forget(const std::string& path);
  // Removes the files that are not as `recipe` says they should be, or for which it has nothing.
  void Sweep(const std::string& below,
             const std::function<std::optional<std::string>(const std::string&)>& recipe);

  std::string Path(const std::string& path) const { return fFolder + "/" + path; }

 private:
  struct Entry {
    std::string seal;
    std::vector<std::string> questions;
  };
  std::string Seal(const std::string& recipe, const std::vector<std::string>& questions) const;
  static std::string Line(const std::string& path, const Entry& entry);

  std::string fFolder;
  const Tables& fTables;
  std::map<std::string, Entry> fEntries;
  mutable std::mutex fMutex;
};

}  // namespace content
