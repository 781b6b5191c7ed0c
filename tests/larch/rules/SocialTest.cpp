#include <gtest/gtest.h>

#include "beacon/BeaconClient_Social.h"
#include "core/Config.h"
#include "larch/data/PlayerWorld.h"
#include "larch/rules/PetMarket.h"
#include "larch/rules/QuestItems.h"
#include "larch/rules/Requests.h"
#include "larch/rules/Social.h"
#include "tests/support/LocalServer.h"
#include "tests/support/OnlinePlayer.h"
#include "tests/support/TemporaryFolder.h"

using namespace larch;
using beacon::BeaconClient, beacon::SNUser;

// Ann and Bob are friends. Eve knows neither.
struct HelpTest : testing::Test {
  HelpTest() {
    const Ref<SNUser> annHerself = Make<SNUser>("100", "Ann", "Lee", false, std::nullopt, true),
                      bobHimself = Make<SNUser>("200", "Bob", "Karr", true, std::nullopt, true);
    ann.network->people = {annHerself};
    ann.network->friends = {bobHimself};
    bob.network->people = {bobHimself};
    bob.network->friends = {annHerself};
    for (OnlinePlayer* player : {&ann, &bob, &eve}) player->Begin();
  }
  void Wait(int64_t ms) {
    for (int round = 0; round < 2; ++round)  // what one sends reaches the others in the next
      for (OnlinePlayer* player : {&ann, &bob, &eve}) player->Wait(ms);
  }
  static Ref<beacon::SocialUser> Friend() { return BeaconClient::Social()->Users->Friends()->All().at(0); }
  static const beacon::SocialRequests::Requests& Outstanding() {
    return BeaconClient::Social()->Requests->OutstandingRequests();
  }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = OnlinePlayer::SetUp(folder.path)});
  OnlinePlayer ann{server->Url(""), "100", server}, bob{server->Url(""), "200", server},
      eve{server->Url(""), "900", server};
};

TEST_F(HelpTest, AFriendHelpsToBuild) {
  const Ref<UniverseObject> market = ann.Do([] {
    const Ref<UniverseObject> building = UniverseObject::Create(*Building::Get(Building::PET_MARKET), 10, 10);
    PlayerWorld::Instance()->Insert(building);
    return building;
  });
  Wait(100);
  ann.Do([&] { Social::RequestBuildingHelp(*market, {Friend()}); });
  ann.Do([&] { ann.network->Send(); });
  Wait(61000);
  bob.Do([] {
    ASSERT_EQ(1u, Outstanding().size());
    const Ref<beacon::Request> request = Outstanding().front();
    const Ref<AbstractRequestData> help = Social::GetRequestData(*request);
    EXPECT_EQ("Ann", help->FromName);
    EXPECT_NE("", help->GetRequestText(*request));
    EXPECT_NE("", help->GetIconUrl(*request));
    help->Use(*request);
    help->Use(*request);  // pressed twice
    request->Use();
  });
  eve.Do([&] { Social::ProvideBuildHelp("100", market->HashId); });
  Wait(61000);
  const auto helpers = [&] {
    return ann.Do(
        [&] { return PlayerWorld::Instance()->Get(market->HashId)->ConstructionState->HelpingFriends; });
  };
  EXPECT_EQ(std::vector<int64_t>{200}, helpers());
}

TEST_F(HelpTest, FriendsAtThePetMarketEarnEachRewardOnce) {
  const auto market = [] { return PetMarket::Instance(); };
  ann.Do([&] { EXPECT_TRUE(market()->Begin()); });
  const Date begin = ann.Do([&] { return market()->BeginDate(); });
  ann.Do([&] { Social::RequestPetMarketHelp(begin, {Friend()}); });
  ann.Do([&] { ann.network->Send(); });
  Wait(61000);
  eve.Do([&] { Social::ProvidePetMarketHelp("100", begin); });
  bob.Do([] {
    const Ref<beacon::Request> request = Outstanding().at(0);
    for (int press = 0; press < 2; ++press) Social::GetRequestData(*request)->Use(*request);
    request->Use();
  });
  Wait(61000);
  ann.Do([&] {
    EXPECT_EQ((std::vector<std::string>{"200", ""}), market()->FriendsFor(CResource::COINS));
    for (const int64_t friendId : {201, 202, 203, 204}) market()->RegisterHelp(friendId, begin);
  });
  Wait(100);
  const int coins = ann.Has(CResource::COINS), food = ann.Has(CResource::FOOD),
            gems = ann.Has(CResource::CASH);
  ann.Do([&] {
    for (int press = 0; press < 5; ++press) market()->Claim(CResource::COINS);
  });
  server->Do("{'do': 'clock', 'add': 43200000}");
  Wait(16000);
  ann.Do([&] {
    for (int press = 0; press < 5; ++press) market()->Complete();
  });
  Wait(100);
  EXPECT_EQ(coins + 1000, ann.Has(CResource::COINS));
  EXPECT_EQ(food + 1000, ann.Has(CResource::FOOD));
  EXPECT_EQ(gems, ann.Has(CResource::CASH)) << "that takes six friends";
}

TEST_F(HelpTest, QuestItemsArriveWhenTheyAreAccepted) {
  ann.Do([] { Social::RequestQuestItemHelp("00121", {Friend()}); });
  ann.Do([&] { ann.network->Send(); });
  Wait(61000);
  for (OnlinePlayer* player : {&bob, &ann}) {  // one gives it, the other takes it
    player->Do([] {
      ASSERT_EQ(1u, Outstanding().size());
      const Ref<beacon::Request> request = Outstanding().front();
      Social::GetRequestData(*request)->Use(*request);
      request->Use();
    });
    Wait(61000);
  }
  EXPECT_EQ(1, ann.Do([] { return QuestItems::Instance()->GetQuestItemCount("00121"); }));
  EXPECT_EQ(0, bob.Do([] { return QuestItems::Instance()->GetQuestItemCount("00121"); }));
}

TEST_F(HelpTest, WhatCannotBeReadHasNoText) {
  struct Case {
    const char* says;
    std::string group;
    Bytes bytes;
    bool isRead;
  };
  ann.Do([] {
    const Bytes item = Make<RequestQuestItemData>("hqi_0012_0034")->GetBytes();
    const Case cases[] = {
        {"whole", Social::REQUEST_GROUP_ASK_OFFER_HELP, item, true},
        {"nothing in it", Social::REQUEST_GROUP_ASK_OFFER_HELP, {}, false},
        {"cut off", Social::REQUEST_GROUP_ASK_OFFER_HELP, Bytes(item.begin(), item.begin() + 6), false},
        {"an unknown group", "invite", item, false},
        {"a fault, and she is no operator", Social::REQUEST_GROUP_ADMIN_MESSAGE,
         Make<RequestAdminMessageData>("No nursery", "900", 7)->GetBytes(), false},
    };
    for (const Case& each : cases) {
      beacon::Request request;
      request.MetricGroup = each.group;
      request.UserData = each.bytes;
      const Ref<AbstractRequestData> data = Social::GetRequestData(request);
      EXPECT_EQ(each.isRead, data != nullptr) << each.says;
      const std::string icon = data ? data->GetIconUrl(request) : "";
      EXPECT_EQ(each.isRead, icon.find("!ho/0012/hqi_0034.") != std::string::npos) << icon;
    }
  });
}
