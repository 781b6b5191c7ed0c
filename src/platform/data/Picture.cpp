/*
 * Picks the decoder by the first bytes.
 */
#include "platform/data/Picture.h"

#include "platform/data/Codecs.h"

namespace platform {

Result<Ref<Bitmap>> DecodePicture(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG")) return DecodePng(bytes);
  if (bytes.starts_with("\xFF\xD8")) return DecodeJpeg(bytes);
  // A length stands between the two marks; min keeps substr from throwing on shorter input.
  if (bytes.starts_with("RIFF") && bytes.substr(std::min<size_t>(8, bytes.size())).starts_with("WEBP"))
    return DecodeWebP(bytes);
  return Damaged("picture", "neither PNG, JPEG nor WebP");
}

}  // namespace platform
