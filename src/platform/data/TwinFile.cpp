/*
 * Saves bytes in two files by turns and reads back the one with the higher number. Call read()
 * before write(): it finds the number to go on from, without which counting starts at 1.
 */
#include "platform/data/TwinFile.h"

#include "platform/data/Encoding.h"

namespace platform {

// At a file's end: its number and the fingerprint of all before, 8 bytes each.
static std::optional<uint64_t> TakeNumber(Bytes& file) {
  const auto takeWord = [&file] {
    const uint64_t word = ByteReader(file.Text().substr(file.size() - 8)).Word(8);
    file.resize(file.size() - 8);
    return word;
  };
  if (file.size() < 16 || takeWord() != Fingerprint(file)) return std::nullopt;
  return takeWord();
}

std::optional<Bytes> TwinFile::read() {
  std::optional<Bytes> latest;
  fNumber = 0;
  fSound = 0;
  for (const uint64_t twin : {0, 1}) {
    auto file = Files::Current().storage().read(Name(twin));
    if (!file) continue;
    const std::optional<uint64_t> number = TakeNumber(*file);
    if (!number) Damaged("file", Name(twin));
    fSound += number.has_value();
    if (!number || *number < fNumber) continue;
    fNumber = *number;
    latest = std::move(*file);
  }
  return latest;
}

bool TwinFile::write(Bytes bytes) {
  bytes.AppendWord(fNumber + 1, 8);
  bytes.AppendWord(Fingerprint(bytes), 8);
  // With fNumber 4 this writes number 5 to "-1" and leaves "-0" alone. After a failure the next
  // attempt takes the same file.
  if (!Files::Current().storage().write(Name(fNumber + 1), bytes)) return false;
  ++fNumber;
  return true;
}

}  // namespace platform
