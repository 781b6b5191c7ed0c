// Where videos come from that players watch for a reward. Each network is one; AdManager chooses among them.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct EAdType {
  static constexpr int NA = 0, INTERSTITIAL = 1, VIDEO_AD = 2;  // the last one pays
};

class IAdProvider : public Object {
 public:
  // Called once, at the end; in place of a former one of the same type. Only VIDEO_AD has an amount.
  using Done = std::function<void(bool success, int amount)>;

  virtual std::string Name() const = 0;
  virtual bool IsSupported() const = 0;
  virtual bool IsInitialized() const = 0;
  virtual bool HasInterstitialAd() const = 0;  // ready now
  virtual bool HasVideoAd() const = 0;
  virtual bool ShowInterstitial(Done done) = 0;  // whether it begins
  virtual bool ShowVideoAd(Done done) = 0;

  Signal<IAdProvider&, int> OnBeginDisplay;         // see EAdType
  Signal<IAdProvider&, int, bool, int> OnComplete;  // type, success, amount
  Signal<IAdProvider&> OnStatusChanged;             // perhaps there are videos now, or none any more

 protected:
  void End(int type, Done& pending, bool success, int amount = 0) {
    OnComplete.dispatch(*this, type, success, amount);
    if (const Done done = std::exchange(pending, nullptr)) done(success, amount);
  }
};

}  // namespace larch
