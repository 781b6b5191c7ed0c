// The service's answers arrive cut short or changed. The caller hears so once, and may ask again.
#include <gtest/gtest.h>

#include "beacon/BeaconClient_Leaderboards.h"
#include "beacon/BeaconClient_Social.h"
#include "beacon/BeaconClient_Variables.h"
#include "tests/support/LocalServer.h"
#include "tests/support/Shop.h"
#include "tests/support/TemporaryFolder.h"

using namespace util;
using namespace beacon;

struct Question {
  const char* method;
  void (*ask)(std::function<void()> answered);
};
const Question kQuestions[] = {
    {"GetApplicationInfo",
     [](auto answered) { BeaconClient::GetApplicationInfo([=](const auto&) { answered(); }); }},
    {"GetShareByGUID",
     [](auto answered) { BeaconClient::GetShareByGUID("post", [=](const auto&) { answered(); }); }},
    {"GetUserVariables",
     [](auto answered) {
       BeaconClient::Variables()->GetUserVariables({7, 8}, [=](const auto&) { answered(); });
     }},
    {"GetScores",
     [](auto answered) {
       BeaconClient::Leaderboards()->GetScores({.Id = 12, .Type = 1, .TimeScope = 999, .ItemCount = 5},
                                               [=](const auto&) { answered(); });
     }},
    {"GetOutstandingOrders",
     [](auto answered) { BeaconClient::Payments()->GetOutstandingOrders([=](const auto&) { answered(); }); }},
    {"UCLoadUsers",
     [](auto answered) {
       BeaconClient::Social()->Collections->LoadUsers(5, 5, [=](const auto&, const auto&) { answered(); });
     }},
    {"GetSnuidToUserIdList",
     [](auto answered) {
       SocialUserList::CreateWithSnuids({"900"})->Then([=](const auto&) { answered(); });
     }},
    {"GetRequestRecipientsSentTodayByGroup",
     [](auto answered) {
       BeaconClient::Social()->Requests->LoadRequestRecipientsFor("ask", {}, -1,
                                                                  [=](const auto&) { answered(); });
     }},
};

struct DamagedAnswers : testing::Test {
  DamagedAnswers() {
    ServicePlayer::SetUp(folder.path);
    Log::SetIsDebugging(false);
    ann.Start();
    ann.Do([] {
      Leaderboard::Get(12, Leaderboard::TYPE_HIGHER_IS_BETTER, 999)->SubmitScore(70, {});
      BeaconClient::LogShare(EShareTypes::FB_FEED, {.Group = "unit", .MessageGUID = "post"});
    });
    ann.Wait(100);
  }
  void Damage(const std::string& method, int seed) {
    server->Do("{'do': 'fail', 'how': 'damage', 'method': '" + method + "', 'seed': " + std::to_string(seed) +
               "}");
  }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder.path});
  ServicePlayer ann{server->Url(""), "100", server};
};

TEST_F(DamagedAnswers, AreHeardOnce) {
  for (const Question& question : kQuestions)
    for (int seed = 0; seed < 40; ++seed) {
      if (seed > 0) Damage(question.method, seed);
      int answers = 0;
      ann.Do([&] { question.ask([&] { ++answers; }); });
      ann.Wait(4000);
      EXPECT_EQ(1, answers) << question.method << " " << seed;
    }
}

TEST_F(DamagedAnswers, ComeInTheEndWhereTheGameNeedsThem) {
  for (const Question& question : kQuestions) {
    const std::string method = question.method;
    if (method != "GetUserVariables" && method != "GetOutstandingOrders" && method != "GetSnuidToUserIdList")
      continue;
    server->Do("{'do': 'fail', 'how': 'fault', 'times': 20, 'method': '" + method + "'}");
    int answers = 0;
    ann.Do([&] { question.ask([&] { ++answers; }); });
    ann.Wait(20000);
    EXPECT_EQ(0, answers) << method;
    ann.Wait(60000);
    EXPECT_EQ(1, answers) << method;
  }
}

TEST_F(DamagedAnswers, LeaveNoPurchaseOpen) {
  for (int seed = 0; seed < 40; ++seed) {
    Damage("PlaceOrder", seed);
    Shop shop(ann);
    const size_t before = ann.network->payments.size();
    shop.Buy();
    if (ann.network->payments.size() > before) shop.Answer(EOrderStatus::GATEWAY_CANCELLED);
    EXPECT_FALSE(ann.Do([] { return BeaconClient::Payments()->HasActiveOrder(); })) << seed;
    EXPECT_EQ(0, shop.gems) << seed;
  }
}

TEST_F(DamagedAnswers, DoNotKeepTheShopClosed) {
  Damage("GetPaymentProducts", 1);
  ServicePlayer bob{server->Url(""), "200", server};
  bob.Start();
  bob.Wait(1000);
  EXPECT_TRUE(bob.Do([] { return BeaconClient::Payments()->HasProducts(); }));
}
