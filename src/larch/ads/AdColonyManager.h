// Videos on phones, from a network whose views are paid in crystals.
#pragma once

#include "larch/ads/IAdProvider.h"
#include "platform/extension/Advertising.h"

namespace larch {

class AdColonyManager : public IAdProvider {
 public:
  void Construct() override;

  std::string Name() const override { return "AdColony"; }
  bool IsSupported() const override { return fNetwork && fNetwork->isSupported(); }
  bool IsInitialized() const override { return fIsInitialized; }
  bool HasInterstitialAd() const override { return fIsInitialized && fNetwork->isInterstitialAvailable(); }
  bool HasVideoAd() const override { return fIsInitialized && fNetwork->isRewardedAvailable(); }
  bool ShowInterstitial(Done done) override;
  bool ShowVideoAd(Done done) override;

 private:
  void HandleStatus(const std::string& level, const std::string& code);

  Ref<platform::AdColony> fNetwork;
  bool fIsInitialized = false;
  Done fOnInterstitial, fOnVideo;
};

}  // namespace larch
