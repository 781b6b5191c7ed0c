#include "larch/ads/AdColonyManager.h"

#include <sstream>

#include "core/Config.h"
#include "platform/extension/Extensions.h"

namespace larch {

using core::Config;

void AdColonyManager::Construct() {
  const auto setting = [](Literal key) { return Config::Instance()->GetString(Config::ADS, key); };
  const std::string app = setting("adColony_AppId"), video = setting("adColony_VideoAdZone"),
                    interstitial = setting("adColony_InterstialZone");
  if (app.empty() || video.empty() || interstitial.empty())
    return Log::Fatal("AdColony Manager will NOT initialize, its settings are missing");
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
