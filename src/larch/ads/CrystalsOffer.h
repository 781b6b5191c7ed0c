// Crystals for whoever watches a video. The screen shows a button while there is one:
//
//   Keep(CrystalsOffer::Instance()->OnChanged.add([this] { Invalidate(); }));
//   Show(fCrystals, CrystalsOffer::Instance()->IsOpen());
//   Keep(fCrystals->OnRelease.add([] { CrystalsOffer::Instance()->Accept(); }));
//
// VK has offers of its own, which take the videos' place.
#pragma once

#include "larch/ads/AdManager.h"
#include "larch/data/ResourceCollection.h"

namespace larch {

class CrystalsOffer : public Object {
 public:
  static const Ref<CrystalsOffer>& Instance();  // null before the player's data are there
  void Construct() override;

  bool IsOpen() const { return fIsOpen; }
  Signal<> OnChanged;
  void Accept();
  Signal<const CResourceItem&> OnReward;  // the player has it

 private:
  void AddVideosOfPhone();
  void AddVideosOfPage();
  void Reward(int crystals);
  void LookSoon();
  void Look();
  void SetOpen(bool isOpen);

  const Ref<AdManager> fVideos = Make<AdManager>();
  bool fIsOpen = false;
  uint32_t fLook = 0;
};

}  // namespace larch
