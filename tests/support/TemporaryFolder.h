// An empty directory that goes with its owner.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

// Makes a uniquely named directory when constructed and removes it with all its contents when
// destroyed.
struct TemporaryFolder {
  TemporaryFolder() {
    if (!mkdtemp(path.data())) throw std::runtime_error("no temporary directory");
  }
  TemporaryFolder(const TemporaryFolder&) = delete;
  ~TemporaryFolder() { std::filesystem::remove_all(path); }

  // Set before the constructor body, where mkdtemp overwrites the X's in place.
  std::string path = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
};
