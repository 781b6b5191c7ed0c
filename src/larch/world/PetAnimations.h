// Small movements for pets that stay in their place. Begun once, they go on as long as the picture is in use.
#pragma once

#include "assets/DynamicClip.h"

namespace larch {

using namespace util;

// Now and then it plays all its pictures once: the pet closes its eyes.
void PetBlink(const Ref<assets::DynamicClip>& pet);

// It turns like on a turntable, through pictures from four sides.
void UnitRotate(const Ref<assets::DynamicClip>& unit);

}  // namespace larch
