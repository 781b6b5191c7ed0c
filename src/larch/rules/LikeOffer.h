// One pet, once, for who likes the game's page in his network.
#pragma once

namespace larch {

struct LikeOffer {
  static void Present();  // when the game begins, to who may still have it
  static bool OwnsOfferPet();
  static void AwardUnit();  // to who likes the page; that is the caller's matter
};

}  // namespace larch
