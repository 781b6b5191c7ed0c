// The car edition's header.
#pragma once

#include "larch/hud/Header.h"

namespace mv {

util::Ref<larch::Header> MVHeader();

}  // namespace mv
