#include "larch/ads/VungleManager.h"

#include "beacon/BeaconClient.h"
#include "core/Config.h"
#include "platform/extension/Extensions.h"

namespace larch {

using core::Config;

constexpr double kWatched = 0.8;  // of a video

void VungleManager::Construct() {
  fNetwork = platform::Extensions::Current().vungle;
  const std::string app = Config::Instance()->GetString(Config::ADS, "Vungle_AppId");
  if (app.empty()) return Log::Fatal("Vungle Manager will NOT initialize, AppId is null or empty");
  if (!fNetwork->isSupported()) return Log::Warn("[Vungle] is NOT supported");
  fNetwork->create({app}, 1);
  fIsInitialized = true;
  Keep(fNetwork->onStarted.add([this] { OnBeginDisplay.dispatch(*this, EAdType::NA); }));
  Keep(
      fNetwork->onViewed.add([this](double seconds, double all) { fIsWatched = seconds >= kWatched * all; }));
  Keep(fNetwork->onFinished.add([this] { End(fType, fDone, fType == EAdType::INTERSTITIAL || fIsWatched); }));
  Log::Info("[Vungle] Initialized");
}

bool VungleManager::Begin(int type, Done done) {
  if (!HasVideoAd()) return false;
  fType = type;
  fIsWatched = false;
  fDone = std::move(done);
  return true;
}

bool VungleManager::ShowInterstitial(Done done) {
  if (!Begin(EAdType::INTERSTITIAL, std::move(done))) return false;
  fNetwork->show();
  return true;
}

bool VungleManager::ShowVideoAd(Done done) {
  if (!Begin(EAdType::VIDEO_AD, std::move(done))) return false;
  fNetwork->showIncentivised(true, std::to_string(beacon::BeaconClient::USER_ID().value_or(0)));
  return true;
}

}  // namespace larch
