/*
 * Writes and reads a container whose entries follow each other with their lengths in front, so it
 * needs no index.
 */
#include "platform/data/Package.h"

namespace platform {

constexpr Literal kMark = "PAK1";

Bytes Package::write() const {
  Bytes bytes(kMark);
  // A text "hi" named "a" takes nine bytes: 01 01 61, then 00 00 00 02, then 68 69.
  for (const Entry& entry : entries) {
    if (entry.name.size() > 0xFF) throw std::invalid_argument("Package name is too long: " + entry.name);
    bytes.AppendWord(uint64_t(entry.kind), 1);
    bytes.AppendWord(entry.name.size(), 1);
    bytes.Append(entry.name);
    bytes.AppendWord(entry.content.size(), 4);
    bytes.Append(entry.content);
  }
  return bytes;
}

bool Package::IsOne(const Bytes& bytes) { return bytes.Text().starts_with(kMark); }

Result<Package> Package::Read(const Bytes& bytes) {
  ByteReader reader(bytes);
  if (reader.Take(kMark.size()) != kMark) return Damaged("package", "unknown kind of file");
  Package package;
  while (reader.Left() > 0) {
    const int kind = int(reader.Word(1));
    const std::string_view name = reader.Take(reader.Word(1));
    const std::string_view content = reader.Take(reader.Word(4));
    // One test covers the reads above, since nothing was kept yet. The views point into bytes and
    // are copied below.
    if (reader.IsBroken()) return Damaged("package", "cut off");
    package.entries.push_back({kind, std::string(name), Bytes(content)});
  }
  return package;
}

}  // namespace platform
