// Players, their purchases and their friends, against the real server process.
#include <gtest/gtest.h>

#include "anvil/AnvilObject.h"
#include "beacon/BeaconClient_Leaderboards.h"
#include "beacon/BeaconClient_Social.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/Shop.h"
#include "tests/support/TemporaryFolder.h"

using namespace util;
using namespace beacon;

constexpr int kGems = 13;

struct ServiceJourney : testing::Test {
  ServiceJourney() { ServicePlayer::SetUp(folder.path + "/content"); }

  std::unique_ptr<ServicePlayer> Player(const std::string& uid, const std::string& storage = "") {
    auto player = std::make_unique<ServicePlayer>(server.Url(""), uid);
    player->Start();
    for (int i = 0; i < 50 && player->starts == 0; ++i)
      player->Wait(100);  // without servers it takes a while
    player->StartStore(storage.empty() ? "" : folder.path + "/" + storage);
    return player;
  }
  int Gems(int64_t user) {
    return int(ToNumber(server.Do("{'do': 'object', 'app': 7, 'player': " + std::to_string(user) +
                                  ", 'kind': 1, 'id': " + std::to_string(kGems) + ", 'types': 4}")));
  }
  std::vector<std::string> Told(const std::string& method, const std::string& field) {
    std::vector<std::string> told;
    const Var entries = server.Do("{'do': 'journal'}");
    for (const Var& entry : *std::get<Ref<Vars>>(entries))
      if (ToText(Field(entry, "call")).ends_with("." + method)) told.push_back(ToText(Field(entry, field)));
    return told;
  }

  TemporaryFolder folder;
  ServerProcess server{folder.path};
};

TEST_F(ServiceJourney, TheServersAreStoppedDuringPlayAndStartedAgain) {
  const auto ann = Player("100", "phone");
  const auto session = ann->Do([] { return BeaconClient::SESSION_ID(); });
  server.Kill();
  for (const char* group : {"first", "second", "third"}) {
    ann->Do([&] { BeaconClient::LogEvent({.Type = EEventTypes::QUEST, .Group = group}); });
    ann->Wait(7000);  // the loss is noticed in between
  }
  server.Start();
  ann->Wait(10000);
  EXPECT_EQ(session, ann->Do([] { return BeaconClient::SESSION_ID(); }));
  EXPECT_EQ((std::vector<std::string>{"first", "second", "third"}), Told("LogEvent", "group"));
  EXPECT_EQ(1u, Told("InitClient", "call").size());
}

TEST_F(ServiceJourney, AGameThatBeganWithoutServersGetsItsSessionOnce) {
  server.Kill();
  const auto ann = Player("100", "phone");
  EXPECT_EQ(1, ann->starts);
  ann->Do([] { anvil::AnvilInt::GetInstance(kGems)->Add(5, {.commit = true}); });
  ann->Wait(5000);
  server.Start();
  ann->Wait(20000);
  const int64_t user = *ann->Do([] { return BeaconClient::USER_ID(); });
  EXPECT_EQ(1001, user);
  EXPECT_EQ(5, Gems(user)) << "what was played offline is kept for the player";
  EXPECT_EQ(1u, Told("InitClient", "call").size());
  EXPECT_EQ(1, ann->starts);
}

TEST_F(ServiceJourney, GemsArriveOncePerPaidOrder) {
  struct Way {
    const char* says;
    bool isNoticed, isAnswered, isAnsweredTwice, dies;
  };
  const Way ways[] = {
      {"paid", true, true, false, false},
      {"the page says it twice", true, true, true, false},
      {"the page never answers", true, false, false, false},
      {"the service hears later", false, true, false, false},
      {"the program dies before the answer", true, false, false, true},
      {"the program dies after it", true, true, false, true},
  };
  int64_t order = 5000000000;
  server.Do("{'do': 'ids', 'order': " + std::to_string(order) + "}");
  auto ann = Player("100");
  int expected = 0;
  for (const Way& way : ways) {
    Shop shop(*ann);
    shop.give = [&](int count) {
      ann->Do([&] { anvil::AnvilInt::GetInstance(kGems)->Add(count, {.commit = true}); });
    };
    const std::string notice = "{'do': 'order', 'id': " + std::to_string(order++) + ", 'status': 20}";
    shop.Buy();
    expected += ann->network->payments.back().data->Quantity;
    if (way.isNoticed) server.Do(notice);
    if (way.isAnswered) shop.Answer(EOrderStatus::GATEWAY_SETTLED);
    if (way.isAnsweredTwice) shop.Answer(EOrderStatus::GATEWAY_SETTLED);
    if (way.isAnswered && way.dies) ann->Wait(1000);
    if (way.dies) ann = Player("100");
    Shop next(*ann);
    next.give = shop.give;
    next.ProcessOutstandingOrders();
    ann->Wait(1000);
    if (!way.isNoticed) server.Do(notice);
    next.ProcessOutstandingOrders();
    ann->Wait(1000);
    EXPECT_EQ(expected, Gems(1001)) << way.says;
    if (!way.isAnswered && !way.dies) shop.Answer(EOrderStatus::GATEWAY_CANCELLED);  // the dialog closes
  }
}

TEST_F(ServiceJourney, FriendsHelpAndCompete) {
  const Ref<SNUser> annHerself = Make<SNUser>("100", "Ann", "Lee", false, std::nullopt, true),
                    bobHimself = Make<SNUser>("200", "Bob", "Karr", true, std::nullopt, true);
  ServicePlayer ann{server.Url(""), "100"}, bob{server.Url(""), "200"};
  ann.network->people = {annHerself};
  ann.network->friends = {bobHimself};
  bob.network->people = {bobHimself};
  bob.network->friends = {annHerself};
  std::string annHears, bobHears;
  std::vector<Connection> listeners;
  for (auto [player, hears] : {std::pair(&bob, &bobHears), {&ann, &annHears}}) {
    player->Start();
    player->Do([&, hears = hears] {
      listeners.push_back(BeaconClient::Social()->Requests->OnRequestsAdded.add(
          [hears](const SocialRequests::Requests& added) {
            for (const Ref<Request>& request : added) *hears += request->MetricGroup + " ";
          }));
    });
  }

  ann.Do([&] {
    const Ref<BeaconClient_Social>& social = BeaconClient::Social();
    social->Requests->SendUserRequestsTo(social->Users->Friends()->All(), "Help!",
                                         {.Group = "ask-building-help"});
    ann.network->Send();
  });
  ann.Wait(100);
  bob.Wait(60000);
  EXPECT_EQ("ask-building-help ", bobHears);
  bob.Do([] {
    const Ref<SocialRequests>& requests = BeaconClient::Social()->Requests;
    requests->OutstandingRequests().at(0)->Use();
    requests->LogRequestWithSnuid("100", ERequestTypes::INTERNAL, {.Group = "provide-building-help"});
    Leaderboard::Get(12, Leaderboard::TYPE_HIGHER_IS_BETTER, 999)->SubmitScore(70, {});
  });
  bob.Wait(120000);
  ann.Wait(120000);
  EXPECT_EQ("ask-building-help ", bobHears);
  EXPECT_EQ("provide-building-help ", annHears);

  ann.Do([] { Leaderboard::Get(12, Leaderboard::TYPE_HIGHER_IS_BETTER, 999)->OnlyFriends()->Refresh(); });
  ann.Wait(100);
  ann.Do([&] {
    const auto& scores = Leaderboard::Get(12, Leaderboard::TYPE_HIGHER_IS_BETTER, 999)->Scores();
    ASSERT_EQ(1u, scores.size());
    EXPECT_EQ(70, scores[0]->Value);
    listeners.clear();
  });
  for (ServicePlayer* player : {&ann, &bob})
    EXPECT_EQ(std::string::npos, player->Do([] { return Log::AllAsText(); }).find("secret-"));
}
