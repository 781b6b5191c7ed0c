#include "platform/extension/Extensions.h"

#include <gtest/gtest.h>

#include "platform/data/Json.h"

using namespace platform;
using Outcome = Scripted::Outcome;

struct ExtensionsTest : testing::Test {
  ExtensionsTest() { Device::Current().isInPage = false; }
  std::string Hears(int64_t ms = 5) {
    // Text found here would have arrived during the call itself, before its caller was ready for
    // it.
    EXPECT_EQ("", heard);  // never inside the call
    Runtime::Current().advance(ms);
    return std::exchange(heard, "");
  }
  std::string heard;
  // Holds the listeners for as long as the fixture lives, since they write into its journal.
  std::vector<Connection> kept;
};

TEST_F(ExtensionsTest, AVideoEndsWithItsRewardOrWithout) {
  const Ref<AdColony> ads = Extensions::Current().adColony;
  const Ref<ScriptedAdColony> script = As<ScriptedAdColony>(ads);
  kept.push_back(ads->onStatus.add(
      [this](const std::string& level, const std::string& code) { heard += level + ":" + code + " "; }));
  // No video can be shown before configure, and the result says so at once instead of through a
  // status.
  EXPECT_FALSE(ads->showRewarded(true));
  ads->configure("1.0", "app", "zone-i", "zone-v");
  EXPECT_EQ("AdColony:AdAvailabilityChange|true|zone-v ", Hears());
  EXPECT_TRUE(ads->showRewarded(true));
  EXPECT_EQ("AdColony:AdStarted AdColony:V4VCReward|true|25 ", Hears());
  // Cancelling changes the reward and not the start: the status still comes, with false and an
  // amount of 0.
  script->script("rewarded", {Outcome::CANCEL});
  ads->showRewarded(true);
  EXPECT_EQ("AdColony:AdStarted AdColony:V4VCReward|false|0 ", Hears());
}

TEST_F(ExtensionsTest, WhatWasBoughtIsOwnedUntilItIsConsumed) {
  const Ref<StoreBilling> store = Extensions::Current().store;
  kept.push_back(store->onPurchase.add([this](const std::vector<StoreBilling::Purchase>& bought) {
    heard += "bought " + bought.at(0).itemId + " for " + bought.at(0).payload;
  }));
  kept.push_back(store->onPurchaseFailed.add(
      [this](const StoreBilling::Refusal& why) { heard += why.error + " " + std::to_string(why.id); }));
  kept.push_back(store->onInventory.add([this](const Result<std::vector<StoreBilling::Purchase>>& owned) {
    heard += owned ? std::to_string(owned->size()) : owned.error;
  }));
  kept.push_back(
      store->onConsumed.add([this](const Result<std::string>& id) { heard += id ? *id : id.error; }));
  EXPECT_TRUE(store->isSupported());
  store->create();
  // The store is created once; a second call is a mistake in the program and throws.
  EXPECT_THROW(store->create(), std::logic_error);
  store->purchase("gems_10", "5000000001");
  EXPECT_EQ("bought gems_10 for 5000000001", Hears());
  // The first purchase was not consumed, so the same item is refused with error 7, and the
  // inventory still counts one. Consuming it brings the count to 0.
  store->purchase("gems_10", "5000000002");
  EXPECT_EQ("already owned 7", Hears());
  store->loadInventory();
  EXPECT_EQ("1", Hears());
  store->consume("gems_10");
  EXPECT_EQ("gems_10", Hears());
  store->loadInventory();
  EXPECT_EQ("0", Hears());
}

TEST_F(ExtensionsTest, FriendsComeToWhoeverIsLoggedIn) {
  const Ref<Sharing> sharing = Extensions::Current().sharing;
  As<ScriptedSharing>(sharing)->friends = {Make<Bag>(Bag{{"id", "7"}, {"first_name", "Kim"}})};
  kept.push_back(
      sharing->onLogin.add([this](Outcome how) { heard += how == Outcome::OK ? "in" : "not in"; }));
  kept.push_back(sharing->onAnswer.add([this](const Sharing::GraphAnswer& answer) {
    // A failed request answers through the same signal as a successful one, with the error in
    // place of the JSON.
    heard += answer.path + " " + answer.error.value_or(answer.json);
    for (const auto& user : answer.users) heard += " " + user.id;
  }));
  // Asking before the login doesn't throw; the refusal arrives later as an answer that names its
  // path.
  sharing->requestFriends("id");
  EXPECT_EQ("me/friends not logged in", Hears());
  sharing->login();
  EXPECT_EQ("in", Hears());
  sharing->requestFriends("id");
  // The ids come in the parsed users as well as in the raw JSON, hence the 7 at the end.
  EXPECT_EQ(R"(me/friends {"data":[{"id":"7","first_name":"Kim"}]} 7)", Hears());
}

TEST_F(ExtensionsTest, AnAnswerTellsWhatItIsFor) {
  const Ref<Sharing> sharing = Extensions::Current().sharing;
  kept.push_back(sharing->onAnswer.add([this](const Sharing::GraphAnswer& a) { heard += a.query; }));
  kept.push_back(
      sharing->onDialog.add([this](const Sharing::DialogAnswer& a) { heard += a.kind + WriteJson(a.data); }));
  // The answer carries the parameters back as a query in their given order, so a caller can tell
  // by clientRequestId which request it belongs to.
  sharing->graph("", "GET", Make<Bag>(Bag{{"fields", "id"}, {"clientRequestId", "000002"}}));
  EXPECT_EQ("fields=id&clientRequestId=000002", Hears());
  // The list "7,8" comes back as one numbered entry for each recipient.
  sharing->requestDialog("Play with me", "Play with me", "some-guid", "7,8");
  EXPECT_EQ(R"(apprequests{"request":"request-1","to[0]":"7","to[1]":"8"})", Hears());
}

TEST_F(ExtensionsTest, APortalTellsWhoPlaysOrRefuses) {
  const Ref<YahooClient> portal = Extensions::Current().yahoo;
  kept.push_back(
      portal->onConnected.add([this](const Result<std::string>& id) { heard += id ? *id : id.error; }));
  portal->connect("game", "connection", "me");
  EXPECT_EQ("me", Hears());
  // The same call that succeeded before now reports an error through onConnected, so a listener
  // has to look at the result before using the id.
  As<ScriptedYahoo>(portal)->script("connect", {Outcome::FAIL});
  portal->connect("game", "connection", "me");
  EXPECT_EQ("the portal refuses", Hears());
}
