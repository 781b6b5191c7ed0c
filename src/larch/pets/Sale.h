// The player is asked whether a pet is sold, for what it brings.
#pragma once

#include "larch/data/PlayerUnit.h"

namespace larch {

void AskToSell(const Ref<PlayerUnit>& pet, const std::function<void()>& whenSold = nullptr);

}  // namespace larch
