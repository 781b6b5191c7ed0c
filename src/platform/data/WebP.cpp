/*
 * Decodes a WebP file straight into a bitmap's memory, with size and alpha flag taken from the
 * header.
 */
#include <webp/decode.h>

#include "platform/data/Codecs.h"

namespace platform {

Result<Ref<Bitmap>> DecodeWebP(std::string_view bytes) {
  const auto* from = reinterpret_cast<const uint8_t*>(bytes.data());
  WebPBitstreamFeatures file;
  if (WebPGetFeatures(from, bytes.size(), &file) != VP8_STATUS_OK) return Damaged("WebP", "no header");
  if (!Bitmap::isSize(file.width, file.height)) return Damaged("WebP", "impossible size");
  Ref<Bitmap> bitmap = Make<Bitmap>(file.width, file.height, 0, !file.has_alpha);
  auto* to = reinterpret_cast<uint8_t*>(bitmap->row(0));
  const size_t row = size_t(file.width) * sizeof(uint32_t);
  // The bitmap's rows lie behind each other without gaps, so one buffer and one stride serve the
  // whole picture.
  if (!WebPDecodeBGRAInto(from, bytes.size(), to, row * size_t(file.height), int(row)))
    return Damaged("WebP", "cut off");
  return bitmap;
}

}  // namespace platform
