// The files of one player: what was installed with the program, and a private storage directory. Everything
// is done when the call returns; failures are results.
#pragma once

#include "platform/data/Result.h"

namespace platform {

// A directory and what lies below it. Paths are relative to it; one that leads out of it finds nothing and
// writes nothing.
class Folder {
 public:
  explicit Folder(std::string root = "") : fRoot(std::move(root)) {}  // without a root: always empty

  bool exists(std::string_view name) const;
  Result<Bytes> read(std::string_view name) const;
  std::string path(std::string_view name) const;   // of the machine; "" when it leads out
  std::string urlOf(std::string_view name) const;  // for every loader; keeps "!" and its like

  // These give whether it worked, and log why not.
  bool write(std::string_view name, const Bytes& bytes);  // makes directories and replaces the file whole
  // For thousands of files: only settle() makes sure that they outlive a crash of the machine.
  bool writeSoon(std::string_view name, const Bytes& bytes);
  bool settle();
  bool remove(std::string_view name);  // a file, or a directory with all in it; true when there is none

 private:
  template <class F>
  bool Change(std::string_view doing, std::string_view name, F step);

  std::string fRoot;
};

class Files {
 public:
  static Files& Current() { return Context::Of<Files>(); }
  void open(const std::string& package, const std::string& storage);  // for hosts, before all else

  const Folder& package() const { return fPackage; }
  Folder& storage() { return fStorage; }

  // What the content tool made for the program itself: configuration, database, languages, atlases, fonts.
  Result<Bytes> embedded(std::string_view name) const;

 private:
  Folder fPackage, fStorage;
};

}  // namespace platform
