#include "larch/ads/AdColonyManager.h"

#include <sstream>

#include "core/Config.h"
#include "platform/extension/Extensions.h"

namespace larch {

using core::Config;

void AdColonyManager::Construct() {
  std::string app, video, interstitial;
  const auto isMissing = [](std::string& value, Literal key, const std::string& name) {
    value = Config::Instance()->GetString(Config::ADS, key);
    if (value.empty()) Log::Fatal("AdColony Manager will NOT initialize, " + name + " is null or empty");
    return value.empty();
  };
  if (isMissing(app, "adColony_AppId", "AppId") || isMissing(video, "adColony_VideoAdZone", "VideoAd zone") ||
      isMissing(interstitial, "adColony_InterstialZone", "Interstital zone"))
    return;
  fNetwork = platform::Extensions::Current().adColony;
  if (!fNetwork->isSupported()) return Log::Warn("[AdColony] is NOT supported");
  Keep(fNetwork->onStatus.add(
      [this](const std::string& level, const std::string& code) { HandleStatus(level, code); }));
  fNetwork->configure("1.0", app, interstitial, video);
  fIsInitialized = true;
  Log::Info("[AdColony] Initialized");
}

bool AdColonyManager::ShowInterstitial(Done done) {
  if (!fIsInitialized) return false;
  fOnInterstitial = std::move(done);
  return fNetwork->showInterstitial();
}

bool AdColonyManager::ShowVideoAd(Done done) {
  if (!fIsInitialized) return false;
  fOnVideo = std::move(done);
  return fNetwork->showRewarded(true);
}

void AdColonyManager::HandleStatus(const std::string& level, const std::string& code) {
  if (level != "AdColony") return;
  std::istringstream in(code);
  std::string event, isGood, amount;
  for (std::string* field : {&event, &isGood, &amount}) std::getline(in, *field, '|');
  const bool success = isGood == "true";
  if (event == "AdStarted") OnBeginDisplay.dispatch(*this, EAdType::NA);
  if (event == "AdFinished") End(EAdType::INTERSTITIAL, fOnInterstitial, success);
  if (event == "V4VCReward") End(EAdType::VIDEO_AD, fOnVideo, success, success ? WholeNumber(amount) : 0);
  if (event == "AdAvailabilityChange") OnStatusChanged.dispatch(*this);
}

}  // namespace larch
