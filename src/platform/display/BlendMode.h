#pragma once

#include <cstdint>

namespace platform {

// How a picture meets what lies below it. An object with NORMAL takes its container's mode.
enum class BlendMode : uint8_t { NORMAL, ADD, ERASE, NONE };

}  // namespace platform
