// The files of one density in one, for phones. Its address says which, and how it calls itself:
// "!packed/!h_0003.zip" holds what there is now for "h", as version 3.
#pragma once

#include "content/tool/Atlas.h"

namespace content {

struct AssetPack {
  const Density& density;
  int version;

  static std::optional<AssetPack> Of(const std::string& address);  // nothing for another address

  // `root` is the folder of the content server, and the addresses are of files there.
  void Write(const std::string& root, const std::vector<std::string>& addresses) const;
  std::string Address() const;
};

}  // namespace content
