#include "content/tool/AssetPack.h"

#include <zip.h>

#include <filesystem>

#include "base/text/Strings.h"

namespace content {

std::string AssetPack::Address() const {
  return "!packed/!" + density.name + base::Strings::Format("_{0:0000}.zip", version);
}

std::optional<AssetPack> AssetPack::Of(const std::string& address) {
  for (const Density& density : kDensities) {
    const AssetPack pack{density,
                         LeadingInt(address.substr(std::min(address.rfind('_') + 1, address.size())))};
    if (!density.IsWeb() && pack.version > 0 && pack.Address() == address) return pack;
  }
  return std::nullopt;
}

void AssetPack::Write(const std::string& root, const std::vector<std::string>& addresses) const {
  const std::string path = root + "/" + Address(), name = "__GFX_VERSION__.txt",
                    number = std::to_string(version);
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  if (!zip) throw std::runtime_error("cannot write " + path);
  const auto add = [&](const std::string& entry, zip_source_t* content) {
    const int64_t index = zip_file_add(zip, entry.c_str(), content, ZIP_FL_ENC_UTF_8);
    // Pictures and sounds are small already.
    if (index >= 0) zip_set_file_compression(zip, uint64_t(index), ZIP_CM_STORE, 0);
    return index >= 0;
  };
  bool isWhole = add(name, zip_source_buffer(zip, number.data(), number.size(), 0));
  for (const std::string& address : addresses)
    isWhole &= add(address, zip_source_file(zip, (root + "/" + address).c_str(), 0, -1));
  if (isWhole && zip_close(zip) == 0) return;  // the file appears whole, or not at all
  zip_discard(zip);
  throw std::runtime_error("cannot write " + path);
}

}  // namespace content
