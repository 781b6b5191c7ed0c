// The pet edition's header.
#pragma once

#include "larch/hud/Header.h"

namespace hm {

util::Ref<larch::Header> HMHeader();

}  // namespace hm
