// The single codecs behind Picture.h.
#pragma once

#include "platform/data/Picture.h"

namespace platform {

Result<Ref<Bitmap>> DecodePng(std::string_view bytes);
Result<Ref<Bitmap>> DecodeJpeg(std::string_view bytes);
Result<Ref<Bitmap>> DecodeWebP(std::string_view bytes);

// Checked before memory is taken. Neither kind of file packs more than 8256 pixels into a byte, so a small
// one cannot claim a large picture.
inline bool IsCredible(int64_t width, int64_t height, std::string_view bytes) {
  return Bitmap::isSize(width, height) && width * height / 8256 <= int64_t(bytes.size());
}

}  // namespace platform
