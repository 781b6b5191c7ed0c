// What a neighbour has built with their experience: at least five homes, and pets in them.
#pragma once

#include "base/record/BitVector.h"

namespace server {

using namespace util;

struct NeighbourWorld {
  // The same seed gives the same pets.
  NeighbourWorld(int xp, uint32_t seed, Date now);

  std::vector<int32_t> land;
  std::map<int32_t, Bytes> objects, pets;
};

}  // namespace server
