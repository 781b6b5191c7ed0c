#pragma once

#include "content/sound/Synth.h"

namespace content {

// Keeps the exact length, so that a sound can go round without a gap.
Bytes Mp3Of(const Wave& wave);

}  // namespace content
