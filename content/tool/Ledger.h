// A folder of made files that remembers what each was made from: only what has changed is made again.
#pragma once

#include <map>
#include <mutex>

#include "util/util.h"

namespace content {

using namespace util;

class Ledger {
 public:
  // `hand` stands for the tool itself: another hand draws everything anew.
  Ledger(std::string folder, std::string_view hand);

  // May be called from several threads, for different files.
  void Keep(const std::string& path, const std::string& recipe, const std::function<Bytes()>& make);
  bool IsCurrent(const std::string& path, const std::string& recipe) const;
  // Removes the files for which `recipe` gives another text than when they were made, or none.
  void Sweep(const std::string& below,
             const std::function<std::optional<std::string>(const std::string&)>& recipe);

  std::string Path(const std::string& path) const { return fFolder + "/" + path; }

 private:
  std::string Seal(const std::string& recipe) const;

  std::string fFolder, fHand;
  std::map<std::string, std::string> fSeals;
  mutable std::mutex fMutex;
};

}  // namespace content
