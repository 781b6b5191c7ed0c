// Pictures of players, as their network has them.
#pragma once

#include "beacon/social/SocialUser.h"

namespace larch {

using namespace util;

// The address. Who has no picture, or one that moves, has a placeholder.
std::string FaceOf(const Ref<beacon::SocialUser>& player);

}  // namespace larch
