// Picture files: PNG, JPEG and WebP, told apart by their bytes.
#pragma once

#include "platform/data/Bitmap.h"
#include "platform/data/Result.h"

namespace platform {

Result<Ref<Bitmap>> DecodePicture(std::string_view bytes);
inline Result<Ref<Bitmap>> DecodePicture(const Bytes& bytes) { return DecodePicture(bytes.Text()); }

Bytes EncodePng(const Bitmap& bitmap);
Bytes EncodeJpeg(const Bitmap& bitmap, int quality = 80);  // transparent pixels are laid over white

}  // namespace platform
