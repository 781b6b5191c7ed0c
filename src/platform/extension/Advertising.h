// Two networks of video advertising, as their makers' extensions for phones speak.
#pragma once

#include "platform/Device.h"
#include "platform/Scripted.h"

namespace platform {

class AdColony : public Object {
 public:
  virtual bool isSupported() const = 0;
  virtual void configure(const std::string& version, const std::string& appId,
                         const std::string& interstitialZone, const std::string& videoZone) = 0;
  virtual bool isInterstitialAvailable() const = 0;
  virtual bool isRewardedAvailable() const = 0;
  virtual bool showInterstitial() = 0;  // whether it begins
  virtual bool showRewarded(bool asksFirst) = 0;

  // A level and a code, whose fields are parted by "|": "AdStarted", "AdFinished|true", "V4VCReward|true|25",
  // "AdAvailabilityChange|true|zone".
  Signal<const std::string&, const std::string&> onStatus;
};

class Vungle : public Object {
 public:
  virtual bool isSupported() const = 0;
  virtual void create(const std::vector<std::string>& appIds, int orientation) = 0;
  virtual bool isAvailable() const = 0;
  virtual void show() = 0;
  virtual void showIncentivised(bool asksFirst, const std::string& userId) = 0;

  Signal<> onStarted, onFinished;
  Signal<double, double> onViewed;  // seconds watched, seconds in all
};

// The stand-ins. "interstitial" and "rewarded" answer by script: OK has been watched, all else was ended
// early.
class ScriptedAdColony : public AdColony, public Scripted {
 public:
  bool hasPhone = !Device::Current().isInPage, hasVideos = true;
  int reward = 25;

  bool isSupported() const override { return hasPhone; }
  void configure(const std::string& version, const std::string& appId, const std::string& interstitialZone,
                 const std::string& videoZone) override;
  bool isInterstitialAvailable() const override { return fIsConfigured && hasVideos; }
  bool isRewardedAvailable() const override { return fIsConfigured && hasVideos; }
  bool showInterstitial() override;
  bool showRewarded(bool asksFirst) override;

 private:
  bool Show(const std::string& kind, const std::function<std::string(bool)>& end);
  bool fIsConfigured = false;
};

class ScriptedVungle : public Vungle, public Scripted {
 public:
  bool hasPhone = !Device::Current().isInPage, hasVideos = true;

  bool isSupported() const override { return hasPhone; }
  void create(const std::vector<std::string>& appIds, int orientation) override;
  bool isAvailable() const override { return fIsCreated && hasVideos; }
  void show() override { Show("interstitial"); }
  void showIncentivised(bool asksFirst, const std::string& userId) override;

 private:
  void Show(const std::string& kind);
  bool fIsCreated = false;
};

}  // namespace platform
