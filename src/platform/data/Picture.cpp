#include "platform/data/Picture.h"

#include "platform/data/Codecs.h"

namespace platform {

Result<Ref<Bitmap>> DecodePicture(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG")) return DecodePng(bytes);
  if (bytes.starts_with("\xFF\xD8")) return DecodeJpeg(bytes);
  return Damaged("picture", "neither PNG nor JPEG");
}

}  // namespace platform
