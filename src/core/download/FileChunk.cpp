#include "core/download/FileChunk.h"

namespace core {

constexpr int64_t kPatience = 10000;  // ms without a byte

void FileChunk::Construct() {
  Keep(fStream->onStatus.add([this](int status) {
    if (!IsRight(status)) End(false);
  }));
  Keep(fStream->onComplete.add(
      [this] { End(int64_t(Data().size()) == std::min(fRange.to + 1, fSize) - fRange.from); }));
  Keep(fStream->onError.add([this] { End(false); }));
  const std::string range = std::to_string(fRange.from) + "-" + std::to_string(fRange.to);
  fStream->load({.url = fUrl, .headers = {{"Range", "bytes=" + range}}, .patienceMs = kPatience});
}

bool FileChunk::IsRight(int status) {
  if (status == 200) return fSize > 0 && fRange.Length() == fSize;  // servers may leave out the ceremony
  const std::string* told = fStream->header("Content-Range");       // "bytes 0-1024/60000"
  if (status != 206 || !told) return false;
  const int64_t size = ToInt64(LeadingReal(std::string_view(*told).substr(told->rfind('/') + 1)));
  if (fSize == 0) fSize = size;
  return fSize > 0 && (size == 0 || size == fSize) &&
         told->find(" " + std::to_string(fRange.from) + "-") != told->npos;
}

void FileChunk::End(bool isWhole) {
  const Ref<FileChunk> self = RefTo(this);
  fStream->close();
  fOnEnd(*this, isWhole);
}

}  // namespace core
