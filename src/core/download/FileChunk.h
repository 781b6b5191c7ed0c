// Asks a server for one range of a file. Anything else that comes back, such as an error page, the whole file
// or a changed one, is a failure.
#pragma once

#include "core/download/FileParts.h"
#include "platform/net/Loader.h"

namespace core {

class FileChunk : public Object {
 public:
  using OnEnd = std::function<void(FileChunk& chunk, bool isWhole)>;  // called once

  // `size` is that of the whole file, 0 while it is unknown.
  FileChunk(std::string url, FileParts::Range range, int64_t size, OnEnd onEnd)
      : fUrl(std::move(url)), fRange(range), fSize(size), fOnEnd(std::move(onEnd)) {}
  void Construct() override;

  const FileParts::Range& Range() const { return fRange; }
  int64_t Size() const { return fSize; }  // as the server says
  int Status() const { return fStream->status(); }
  const Bytes& Data() const { return fStream->data(); }

 protected:
  void DoDispose() override { fStream->dispose(); }

 private:
  bool IsRight(int status);
  void End(bool isWhole);

  std::string fUrl;
  FileParts::Range fRange;
  int64_t fSize;
  OnEnd fOnEnd;
  Ref<platform::ByteStream> fStream = Make<platform::ByteStream>();
};

}  // namespace core
