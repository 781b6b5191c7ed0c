// Pictures as small files.
#pragma once

#include "content/draw/Picture.h"

namespace content {

Bytes PngOf(const Picture& picture);       // exact
Bytes SmallPngOf(const Picture& picture);  // at most 256 colours, chosen for this picture
Bytes JpegOf(const Picture& picture);
Bytes WebPOf(const Picture& picture, int quality = 85);  // half of that; only the game itself reads it

}  // namespace content
