// The offer wall of games in a web page, also their source of videos. The page shows the offers; the reward
// comes later, as a paid order.
#pragma once

#include "larch/ads/IAdProvider.h"

namespace larch {

// One offer, as the page tells of it.
struct BrandConnectOffer {
  explicit BrandConnectOffer(const Var& raw);

  int BannerId, OfferId, Rewards;
  std::string Url;
  int Height, Width;
  bool IsPremium, Completed;
  std::string Type;
};

class BrandConnect : public IAdProvider {
 public:
  void Construct() override;

  std::string Name() const override { return "BrandConnect"; }
  bool IsSupported() const override;
  bool IsInitialized() const override { return fIsInitialized; }
  bool HasInterstitialAd() const override { return false; }
  bool HasVideoAd() const override { return !fOffers.empty(); }
  bool ShowInterstitial(Done) override { return false; }
  bool ShowVideoAd(Done done) override;

  const std::vector<BrandConnectOffer>& Offers() const { return fOffers; }

 private:
  void RegisterCallbacks();
  void HandleReady(const Var& offers);
  void HandleDone();
  void HandleCompleted(const Var& offer);

  std::vector<BrandConnectOffer> fOffers;
  bool fIsInitialized = false;
  Done fDone;
};

}  // namespace larch
