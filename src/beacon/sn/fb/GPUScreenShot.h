#pragma once

#include "util/util.h"

namespace beacon {

using namespace util;

// The game as it looks now, small and a little blurred: a JPEG file in Base64, or "" when there is none.
std::string GPUScreenShot();

}  // namespace beacon
