// The checksum of the code that draws and composes. With another one all pictures and sounds are made anew.
// The build writes it, from what it has compiled.
#pragma once

#include <string>

namespace content {

extern const std::string kDrawingCode;

}  // namespace content
