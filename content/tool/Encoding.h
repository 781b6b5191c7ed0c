// Pictures as small files: few colours for what is transparent, JPEG for what fills its frame.
#pragma once

#include "content/draw/Picture.h"

namespace content {

Bytes PngOf(const Picture& picture);       // exact
Bytes SmallPngOf(const Picture& picture);  // at most 256 colours, chosen for this picture
Bytes JpegOf(const Picture& picture);
Bytes SmallestOf(const Picture& picture);  // as JPEG when nothing shines through and it is large

}  // namespace content
