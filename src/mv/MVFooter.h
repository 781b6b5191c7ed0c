// The car edition's footer, in a page or on a device.
#pragma once

#include "larch/hud/Footer.h"

namespace mv {

util::Ref<larch::Footer> MVFooter();

}  // namespace mv
