// Crystals for players who watch a video. While there is one, an offer stands beside the world. VK has offers
// of its own, which take the videos' place.
#pragma once

#include "larch/ads/AdManager.h"
#include "larch/ads/TrialPay.h"

namespace larch {

class CrystalsOffer : public Object {
 public:
  static const Ref<CrystalsOffer>& Instance();  // null before the player's data are there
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
