// The pet edition's footer, in a page or on a device.
#pragma once

#include "larch/hud/Footer.h"

namespace hm {

util::Ref<larch::Footer> HMFooter();

}  // namespace hm
