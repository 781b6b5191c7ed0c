// Finds a video for a player who wants to watch one: by chance, and more often from providers of more weight.
#pragma once

#include "larch/ads/IAdProvider.h"

namespace larch {

class AdManager : public Single<AdManager> {
 public:
  // One of weight 0 never shows videos of that type.
  void Add(const Ref<IAdProvider>& provider, int interstitialWeight, int videoAdWeight);

  bool HasInterstitial() const { return !Ready(fInterstitials, &IAdProvider::HasInterstitialAd).empty(); }
  bool HasVideoAd() const { return !Ready(fVideoAds, &IAdProvider::HasVideoAd).empty(); }
  Signal<> OnAvailabilityChanged;  // or a provider thinks so

  // False when there is none; then there is no callback.
  bool ShowInterstitial(IAdProvider::Done done = nullptr) {
    const Ref<IAdProvider> provider = Choose(Ready(fInterstitials, &IAdProvider::HasInterstitialAd));
    return provider && provider->ShowInterstitial(std::move(done));
  }
  bool ShowVideoAd(IAdProvider::Done done = nullptr) {
    const Ref<IAdProvider> provider = Choose(Ready(fVideoAds, &IAdProvider::HasVideoAd));
    return provider && provider->ShowVideoAd(std::move(done));
  }

 private:
  struct Item {
    Ref<IAdProvider> provider;
    int weight;
  };
  using Items = std::vector<Item>;
  static Items Ready(const Items& items, bool (IAdProvider::*has)() const);
  static Ref<IAdProvider> Choose(const Items& items);

  Items fInterstitials, fVideoAds;
};

}  // namespace larch
