// A zip file for tests, from paths and contents in this order.
#pragma once

#include <zip.h>

#include "platform/data/Files.h"
#include "tests/support/TemporaryFolder.h"

inline std::string Zip(const std::vector<std::pair<std::string, std::string>>& entries) {
  const TemporaryFolder folder;
  zip_t* zip = zip_open((folder.path + "/zip").c_str(), ZIP_CREATE, nullptr);
  for (const auto& [path, content] : entries)
    zip_file_add(zip, path.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
  zip_close(zip);
  return std::string(platform::Folder(folder.path).read("zip")->Text());
}
