#include "platform/extension/Advertising.h"

namespace platform {

constexpr double kVideoSeconds = 30;

static std::string Bool(bool value) { return value ? "true" : "false"; }

void ScriptedAdColony::configure(const std::string& version, const std::string& appId,
                                 const std::string& interstitialZone, const std::string& videoZone) {
  calls.push_back({"configure", {version, appId, interstitialZone, videoZone}});
  fIsConfigured = true;
  Reply("configure", WhileAlive(this, [this, videoZone](Outcome) {
          onStatus.dispatchEach(Delivered, "AdColony",
                                "AdAvailabilityChange|" + Bool(hasVideos) + "|" + videoZone);
        }));
}

bool ScriptedAdColony::Show(const std::string& kind, const std::function<std::string(bool)>& end) {
  calls.push_back({kind, {}});
  if (!fIsConfigured || !hasVideos) return false;
  Reply(kind, WhileAlive(this, [this, end](Outcome outcome) {
          onStatus.dispatchEach(Delivered, "AdColony", "AdStarted");
          onStatus.dispatchEach(Delivered, "AdColony", end(outcome == Outcome::OK));
        }));
  return true;
}

bool ScriptedAdColony::showInterstitial() {
  return Show("interstitial", [](bool isOk) { return "AdFinished|" + Bool(isOk); });
}

bool ScriptedAdColony::showRewarded(bool) {
  return Show("rewarded", [this](bool isOk) {
    return "V4VCReward|" + Bool(isOk) + "|" + std::to_string(isOk ? reward : 0);
  });
}

void ScriptedVungle::create(const std::vector<std::string>& appIds, int orientation) {
  calls.push_back({"create", {ToVar(appIds), orientation}});
  fIsCreated = true;
}

void ScriptedVungle::showIncentivised(bool asksFirst, const std::string& userId) {
  calls.push_back({"incentivised", {asksFirst, userId}});
  Show("rewarded");
}

void ScriptedVungle::Show(const std::string& kind) {
  calls.push_back({kind, {}});
  if (!isAvailable()) return;
  Reply(kind, WhileAlive(this, [this](Outcome outcome) {
          onStarted.dispatchEach(Delivered);
          onViewed.dispatchEach(Delivered, outcome == Outcome::OK ? kVideoSeconds : 1, kVideoSeconds);
          onFinished.dispatchEach(Delivered);
        }));
}

}  // namespace platform
