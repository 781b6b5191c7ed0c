// Decodes a fetched picture or package beside the turns and tells about it in a later one.
#pragma once

#include <variant>

#include "platform/data/Picture.h"

namespace platform {

// What such a file holds. A picture is one frame; null stands for a frame that can't be read.
struct DecodedFile {
  using Symbol = std::variant<std::string, Bytes, Ref<Bitmap>>;
  bool isPackage = false;
  std::map<std::string, Symbol, std::less<>> symbols;
  std::vector<Ref<Bitmap>> frames;
};

// Gives no error for a damaged picture inside a package.
Result<DecodedFile> DecodeFile(const Bytes& bytes);

class PictureDecoder : public Object {
 public:
  // One of the two follows, once, unless the decoder is disposed or loads something else before.
  void load(Bytes bytes);
  Signal<const DecodedFile&> onComplete;
  Signal<const std::string&> onError;

 private:
  int fLoads = 0;
};

}  // namespace platform
