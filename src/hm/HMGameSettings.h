// The pet edition's answers to what the editions differ in.
#pragma once

#include "larch/data/GameSettings.h"

namespace hm {

util::Ref<larch::GameSettings> HMGameSettings();

}  // namespace hm
