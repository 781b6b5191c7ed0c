#include "larch/ads/AdManager.h"

#include "base/RNG.h"

namespace larch {

void AdManager::Add(const Ref<IAdProvider>& provider, int interstitialWeight, int videoAdWeight) {
  if (interstitialWeight > 0) fInterstitials.push_back({provider, interstitialWeight});
  if (videoAdWeight > 0) fVideoAds.push_back({provider, videoAdWeight});
  if (interstitialWeight > 0 || videoAdWeight > 0)
    Keep(provider->OnStatusChanged.add([this] { OnAvailabilityChanged.dispatch(); }));
}

AdManager::Items AdManager::Ready(const Items& items, bool (IAdProvider::*has)() const) {
  Items ready;
  for (const Item& item : items)
    if (((*item.provider).*has)()) ready.push_back(item);
  return ready;
}

Ref<IAdProvider> AdManager::Choose(const Items& items) {
  int sum = 0;
  for (const Item& item : items) sum += item.weight;
  int drawn = items.size() > 1 ? base::RNG::GetRandomInt(0, sum) : 0;
  for (const Item& item : items)
    if ((drawn -= item.weight) < 0) return item.provider;
  return nullptr;
}

}  // namespace larch
