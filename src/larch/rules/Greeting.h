// Offers open by themselves when the game begins, but not for somebody who is just finding out what it is
// about.
#pragma once

#include "larch/data/PlayerResources.h"

namespace larch {

inline bool GreetsWithOffers() {
  constexpr int kKnowsTheGame = 6;  // a level
  return PlayerResources::Instance()->Level() >= kKnowsTheGame;
}

}  // namespace larch
