#include <gtest/gtest.h>

#include "core/Config.h"
#include "core/SystemCore.h"
#include "larch/ads/AdManager.h"
#include "larch/ads/BrandConnect.h"
#include "larch/ads/CrystalsOffer.h"
#include "larch/ads/VungleManager.h"
#include "larch/records/EAnvilObjects.h"
#include "platform/extension/Extensions.h"
#include "platform/page/ScriptedPage.h"
#include "tests/support/GamePlayer.h"

using namespace larch;

namespace {

struct Provider : IAdProvider {
  std::string Name() const override { return "any"; }
  bool IsSupported() const override { return true; }
  bool IsInitialized() const override { return true; }
  bool HasInterstitialAd() const override { return hasVideos; }
  bool HasVideoAd() const override { return hasVideos; }
  bool ShowInterstitial(Done) override { return ++shown > 0; }
  bool ShowVideoAd(Done) override { return ++shown > 0; }

  bool hasVideos = true;
  int shown = 0;
};

}  // namespace

TEST(AdManager, ChoosesByWeightAmongThoseThatHaveAVideo) {
  const auto ads = Make<AdManager>();
  const auto heavy = Make<Provider>(), light = Make<Provider>(), never = Make<Provider>();
  EXPECT_FALSE(ads->ShowVideoAd());
  ads->Add(heavy, 0, 3);
  ads->Add(light, 1, 1);
  ads->Add(never, 1, 0);
  for (int i = 0; i < 400; ++i) EXPECT_TRUE(ads->ShowVideoAd());
  EXPECT_NEAR(300, heavy->shown, 40);
  EXPECT_EQ(400, heavy->shown + light->shown);

  heavy->hasVideos = light->hasVideos = false;
  EXPECT_FALSE(ads->HasVideoAd());
  EXPECT_TRUE(ads->HasInterstitial());
  int changes = 0;
  const Connection change = ads->OnAvailabilityChanged.add([&] { ++changes; });
  light->OnStatusChanged.dispatch(*light);
  EXPECT_EQ(1, changes);
}

struct BrandConnectTest : testing::Test {
  BrandConnectTest() {
    Make<core::Config>("<config><app target='live'><ssads_app_key>00ff</ssads_app_key></app></config>",
                       "live");
    for (const int id : {7, 8})
      page->offers.push_back(Make<Bag>(Bag{{"offerId", id + 0.9}, {"isPremium", "1"}}));
    platform::WebPage::Current().open(page);
  }
  void Wait() { platform::Runtime::Current().advance(100); }
  const Ref<platform::ScriptedPage> page = Make<platform::ScriptedPage>();
};

TEST_F(BrandConnectTest, AnOfferThatWasWatchedCountsOnce) {
  const auto wall = Make<BrandConnect>();
  std::string heard;
  const Connection end = wall->OnComplete.add([&](IAdProvider&, int type, bool success, int) {
    heard += std::to_string(type) + (success ? "yes " : "no ");
  });
  const auto watch = [&] {
    return wall->ShowVideoAd([&](bool success, int) { heard += success ? "done " : "not done "; });
  };
  EXPECT_FALSE(watch());
  Wait();
  ASSERT_TRUE(wall->IsInitialized() && wall->HasVideoAd());
  EXPECT_EQ(7, wall->Offers().at(0).OfferId);
  EXPECT_TRUE(wall->Offers().at(0).IsPremium);
  EXPECT_TRUE(watch());
  Wait();
  EXPECT_EQ("2yes done 2no ", heard);
  EXPECT_TRUE(wall->Offers().at(0).Completed);
  EXPECT_FALSE(wall->Offers().at(1).Completed);

  heard.clear();
  page->script("BrandConnectShowOffer", {platform::ScriptedPage::Outcome::CANCEL});
  watch();
  Wait();
  EXPECT_EQ("2no not done ", heard);
  platform::WebPage::Current().receive("onCampaignsDone", {});
  EXPECT_FALSE(wall->HasVideoAd());
}

TEST_F(BrandConnectTest, WithoutAKeyThePageHearsNothing) {
  Context context;
  const Context::Use use(context);
  Machine::Current().debugLine = [](const std::string&) {};
  Make<core::Config>("<config/>", "live");
  platform::WebPage::Current().open(page);
  EXPECT_FALSE(Make<BrandConnect>()->HasVideoAd());
  EXPECT_TRUE(page->calls.empty());
}

// On a phone.

const char* kAds =
    "<config><ads "
    "target='live'><adColony_AppId>app</adColony_AppId><adColony_VideoAdZone>v</adColony_VideoAdZone>"
    "<adColony_InterstialZone>i</adColony_InterstialZone><Vungle_AppId>app</Vungle_AppId></ads></config>";

TEST(PhoneAds, AVideoThatWasWatchedPaysCrystalsOnce) {
  using platform::Scripted;
  const GameServer at;
  GamePlayer player(at);
  player.Do([] {
    platform::Device::Current().isInPage = false;
    core::SystemCore::Set({.IsMobile = true});
    Make<core::Config>(kAds, "live");
    Make<CrystalsOffer>();
    EXPECT_FALSE(CrystalsOffer::Instance()->IsOpen());
  });
  player.Wait(3100);
  const auto watch = [&](Scripted::Answer answer) {
    player.Do([&] {
      const auto videos = As<platform::ScriptedAdColony>(platform::Extensions::Current().adColony);
      videos->script("rewarded", answer);
      As<platform::ScriptedVungle>(platform::Extensions::Current().vungle)->hasVideos = false;
      EXPECT_TRUE(CrystalsOffer::Instance()->IsOpen());
      CrystalsOffer::Instance()->Accept();
    });
    player.Wait(300);
    return player.Do([] { return PlayerResources::Instance()->Crystals(); });
  };
  const int before = player.Do([] { return PlayerResources::Instance()->Crystals(); });
  EXPECT_EQ(before, watch({Scripted::Outcome::CANCEL}));
  EXPECT_EQ(before + 25, watch({}));
  at.server->Do("{'do': 'fail', 'how': 'refuse', 'kind': 1, 'id': " + std::to_string(EAnvilObjects::CRYSTAL) +
                "}");
  EXPECT_EQ(before + 25, watch({}));
  player.Wait(31000);
  EXPECT_EQ(before + 50, player.Do([] { return PlayerResources::Instance()->Crystals(); }));

  player.Do([] {
    const auto videos = As<platform::ScriptedAdColony>(platform::Extensions::Current().adColony);
    videos->hasVideos = false;
    videos->onStatus.dispatch("AdColony", "AdAvailabilityChange|false|v");
  });
  player.Wait(3100);
  EXPECT_FALSE(player.Do([] { return CrystalsOffer::Instance()->IsOpen(); }));
}

TEST(PhoneAds, WhoStopsEarlyHasNotWatched) {
  using platform::Scripted;
  platform::Device::Current().isInPage = false;
  Make<core::Config>(kAds, "live");
  const auto videos = Make<VungleManager>();
  std::string heard;
  for (const Scripted::Outcome outcome : {Scripted::Outcome::OK, Scripted::Outcome::CANCEL}) {
    As<platform::ScriptedVungle>(platform::Extensions::Current().vungle)->script("rewarded", {outcome});
    EXPECT_TRUE(videos->ShowVideoAd([&](bool success, int) { heard += success ? "yes " : "no "; }));
    platform::Runtime::Current().advance(10);
  }
  EXPECT_EQ("yes no ", heard);
}
