// Offers open by themselves when the game begins, but not for somebody who is just finding out what it is
// about, nor without a connection: all one would see is that they need one.
#pragma once

#include "core/NetConnectivity.h"
#include "larch/data/PlayerResources.h"

namespace larch {

inline bool GreetsWithOffers() {
  constexpr int kKnowsTheGame = 6;  // a level
  return PlayerResources::Instance()->Level() >= kKnowsTheGame &&
         core::NetConnectivity::Status() != core::NetConnectivity::DISCONNECTED;
}

}  // namespace larch
