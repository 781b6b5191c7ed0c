// Crystals for players who watch a video. While there is one, an offer stands beside the world. VK has offers
// of its own, which take the videos' place.
#pragma once

#include "larch/ads/AdManager.h"
#include "larch/ads/TrialPay.h"

namespace larch {

class CrystalsOffer : public Single<CrystalsOffer> {  // there is none before the player's data
 public:
  void Construct() override;

  bool IsOpen() const { return fIsOpen; }
  void Accept();

 private:
  void AddVideosOfPhone();
  void AddVideosOfPage();
  static void Reward(int crystals);
  void LookSoon();
  void Look();
  void SetOpen(bool isOpen);

  const Ref<AdManager> fVideos = Make<AdManager>();
  Ref<TrialPay> fTrialPay;
  bool fIsOpen = false;
  uint32_t fLook = 0;
};

}  // namespace larch
