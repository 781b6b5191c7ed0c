// More videos on phones. This network says how long somebody has watched, and pays nothing for it.
#pragma once

#include "larch/ads/IAdProvider.h"
#include "platform/extension/Advertising.h"

namespace larch {

class VungleManager : public IAdProvider {
 public:
  void Construct() override;

  std::string Name() const override { return "Vungle"; }
  bool IsSupported() const override { return fNetwork->isSupported(); }
  bool IsInitialized() const override { return fIsInitialized; }
  bool HasInterstitialAd() const override { return HasVideoAd(); }
  bool HasVideoAd() const override { return fIsInitialized && fNetwork->isAvailable(); }
  bool ShowInterstitial(Done done) override;
  bool ShowVideoAd(Done done) override;

 private:
  bool Begin(int type, Done done);

  Ref<platform::Vungle> fNetwork;
  bool fIsInitialized = false, fIsWatched = false;
  int fType = EAdType::NA;  // of what is shown
  Done fDone;
};

}  // namespace larch
