#include "larch/ads/TrialPay.h"

#include "beacon/sn/fb/FBConnector.h"
#include "core/Config.h"
#include "platform/native/NativeStage.h"
#include "platform/page/WebPage.h"

namespace larch {

using beacon::BeaconClient, beacon::FBConnector;
using core::Config;
using platform::LoadedImage, platform::NativeStage;

constexpr int64_t kFirstDelay = 2000, kLastDelay = 32000;  // ms
constexpr double kWideEnough = 900;

void TrialPay::Construct() {
  if (platform::WebPage::Current().available() && FBConnector::Instance()) AskWhoPlays(kFirstDelay);
}

void TrialPay::AskWhoPlays(int64_t nextDelay) {
  FBConnector::Instance()->LoadThirdPartyId(WhileAlive(this, [this, nextDelay] {
    if (const auto& player = FBConnector::Instance()->ThirdPartyId()) return Show(*player);
    if (nextDelay > kLastDelay) return Log::Warn("Failed to Initialize TrialPay, nobody says who plays");
    platform::Runtime::Current().setTimeout(
        nextDelay, WhileAlive(this, [this, nextDelay] { AskWhoPlays(2 * nextDelay); }));
  }));
}

static std::string Setting(Literal group, Literal key) {
  const std::string value = Config::Instance()->GetString(group, key);
  if (value.empty()) throw std::runtime_error("the settings lack " + key);
  return value;
}

static std::string Address(const std::string& player) {
  const auto facebook = [](Literal key) { return Setting(Config::FACEBOOK, key); };
  return facebook("trial_pay_url") + "?mode=fbdirect&app_id=" + facebook("app_id") +
         "&tp_vendor_id=" + facebook("trial_pay_vendor_id") +
         "&callback_url=" + facebook("trial_pay_callback_url") + "&sid=" + player +
         "&onOfferAvailable=TP_OnOfferAvailable&onOfferUnavailable=TP_OnOfferUnavailable" +
         "&onTransact=TP_OfferWallCallback&order_info=" +
         std::to_string(BeaconClient::SESSION_ID().value_or(0)) +
         "&currency_url=" + Setting(Config::APPLICATION, "product_pricing_url") +
         "cdata=" + facebook("trial_pay_product_id") + "_1_USD";
}

void TrialPay::Show(const std::string& player) {
  Guard(Log::LEVEL_WARNING, "Failed to Initialize TrialPay, e=", [&] {
    const Ref<LoadedImage> wall = Make<LoadedImage>(Address(player));
    wall->setVisible(NativeStage::Current()->width() >= kWideEnough);
    NativeStage::Current()->addChild(wall);
  });
}

}  // namespace larch
