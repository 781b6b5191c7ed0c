#include "larch/ads/BrandConnect.h"

#include "beacon/BeaconClient.h"
#include "core/Config.h"
#include "core/SystemCore.h"
#include "platform/data/Json.h"
#include "platform/page/WebPage.h"

namespace larch {

using core::Config, platform::WebPage;

namespace {

int Number(const Var& raw, Literal name) { return ToInt32(ToNumber(Field(raw, name))); }

std::string Text(const Var& raw, Literal name) {
  const Var value = Field(raw, name);
  return IsNull(value) ? "" : ToText(value);
}

// What the page needs for the wall: the provider's script asks ssa_json, and the game hears of its offers.
constexpr Literal kPageScript = R"(
function tellGameOfOffers(event, value) {
  try {
    document.getElementById("canvas")[event](value);
  } catch (error) {
    console.warn("failed to tell the game of offers, e=" + error);
  }
}
function myBrandConnectReadyEvent(offers) { tellGameOfOffers("onCampaignsReady", offers); }
function myBrandConnectDoneEvent() { tellGameOfOffers("onCampaignsDone"); }
function myBrandConnectOpenEvent(offer) {
  tellGameOfOffers("onCampaignOpen", offer);
  if (window.PauseGame) PauseGame();
}
function myBrandConnectCloseEvent(offer) {
  tellGameOfOffers("onCampaignClose", offer);
  if (window.ResumeGame) ResumeGame();
}
function myBrandConnectCompletedEvent(offer) { tellGameOfOffers("onCampaignCompleted", offer); }
var ssa_json = {
  applicationUserId: "", applicationKey: "", custom_sessionId: 0,
  onCampaignsReady: myBrandConnectReadyEvent, onCampaignsDone: myBrandConnectDoneEvent,
  onCampaignOpen: myBrandConnectOpenEvent, onCampaignClose: myBrandConnectCloseEvent,
  onCampaignCompleted: myBrandConnectCompletedEvent,
  verticalAlign: "200px", demoCampaigns: brandConnectSettings.demo
};
function InitBrandConnect(userId, key, sessionId) {
  ssa_json.applicationUserId = userId;
  ssa_json.applicationKey = key;
  ssa_json.custom_sessionId = sessionId;
  if (!brandConnectSettings.address) return;
  var script = document.createElement("script"), first = document.getElementsByTagName("script")[0];
  script.async = true;
  script.src = brandConnectSettings.address + "/inlineDelivery/delivery.min.gz.js";
  first.parentNode.insertBefore(script, first);
}
function BrandConnectShowOffer() { SSA_CORE.BrandConnect.engage(); }
)";

std::string PageScript() {
  const Bag settings = {{"address", Config::Instance()->GetString(Config::APPLICATION, "ssads_url")},
                        {"demo", Config::Instance()->Target() == "dev" ? 1 : 0}};
  return "var brandConnectSettings = " + platform::WriteJson(Make<Bag>(settings)) + ";" + kPageScript;
}

}  // namespace

BrandConnectOffer::BrandConnectOffer(const Var& raw)
    : BannerId(Number(raw, "bannerId")),
      OfferId(Number(raw, "offerId")),
      Rewards(Number(raw, "rewards")),
      Url(Text(raw, "url")),
      Height(Number(raw, "height")),
      Width(Number(raw, "width")),
      IsPremium(LooseEqual(Field(raw, "isPremium"), 1)),
      Completed(Truthy(Field(raw, "completed"))),
      Type(Text(raw, "type")) {}

void BrandConnect::Construct() {
  const std::string key = Config::Instance()->GetString(Config::APPLICATION, "ssads_app_key");
  if (key.empty()) return Log::Err("ssads_app_key does NOT exist in config, BrandConnect DISABLED");
  WebPage& page = WebPage::Current();
  if (!page.available()) return;
  Guard(Log::LEVEL_ERROR, "Failed to Initialize BrandConnect, e=", [&] {
    page.call("eval", {PageScript()});
    RegisterCallbacks();
    page.call("InitBrandConnect", {beacon::BeaconClient::USER_ID().value_or(0), key,
                                   beacon::BeaconClient::SESSION_ID().value_or(0)});
  });
}

bool BrandConnect::IsSupported() const {
  return !core::SystemCore::IsMobile() && WebPage::Current().available();
}

void BrandConnect::RegisterCallbacks() {
  const auto hear = [this](const char* event, std::function<void(const Var&)> handler) {
    WebPage::Current().addCallback(event, [call = WhileAlive(this, handler)](const Vars& arguments) mutable {
      call(arguments.empty() ? Var() : arguments[0]);
      return Var();
    });
  };
  hear("onCampaignsReady", [this](const Var& offers) { HandleReady(offers); });
  hear("onCampaignsDone", [this](const Var&) { HandleDone(); });
  hear("onCampaignOpen", [this](const Var&) { OnBeginDisplay.dispatch(*this, EAdType::VIDEO_AD); });
  hear("onCampaignClose", [this](const Var&) { End(EAdType::VIDEO_AD, fDone, false); });
  hear("onCampaignCompleted", [this](const Var& offer) { HandleCompleted(offer); });
}

void BrandConnect::HandleReady(const Var& offers) {
  for (size_t i = 0; !IsNull(Item(offers, i)); ++i) fOffers.emplace_back(Item(offers, i));
  fIsInitialized = true;
  OnStatusChanged.dispatch(*this);
}

void BrandConnect::HandleDone() {
  fOffers.clear();
  OnStatusChanged.dispatch(*this);
}

void BrandConnect::HandleCompleted(const Var& offer) {
  for (BrandConnectOffer& held : fOffers)
    if (held.OfferId == BrandConnectOffer(offer).OfferId) held.Completed = true;
  End(EAdType::VIDEO_AD, fDone, true);
  OnStatusChanged.dispatch(*this);
}

bool BrandConnect::ShowVideoAd(Done done) {
  if (fOffers.empty()) return false;
  fDone = std::move(done);
  WebPage::Current().call("BrandConnectShowOffer");
  return true;
}

}  // namespace larch
