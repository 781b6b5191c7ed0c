#include <gtest/gtest.h>

#include "platform/page/ScriptedPage.h"
#include "tests/support/LocalServer.h"
#include "tests/support/ServicePlayer.h"
#include "tests/support/TemporaryFolder.h"
#include "ui/FullScreenManager.h"

using namespace util;
using namespace beacon;
using core::NetConnectivity;

struct BeaconTest : testing::Test {
  BeaconTest() { ServicePlayer::SetUp(folder.path); }

  // What the server was asked by the service's clients, in order.
  std::string Asked() {
    std::string methods;
    const Var entries = server->Do("{'do': 'journal'}");
    for (const Var& entry : *std::get<Ref<Vars>>(entries)) {
      const std::string method = ToText(Field(entry, "call"));
      if (method.starts_with("Beacon.")) methods += method.substr(method.rfind('.') + 1) + " ";
    }
    return methods;
  }
  void SetOffline(bool isOffline) {
    server->Do(std::string("{'do': 'offline', 'on': ") + (isOffline ? "true}" : "false}"));
  }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder.path});
  ServicePlayer ann{server->Url(""), "100", server};
};

TEST_F(BeaconTest, WaitingCallsGoFirstAndInOrder) {
  ann.Do([] {
    BeaconClient::LogEvent({.Type = EEventTypes::QUEST, .Group = "general"});
    BeaconClient::LogShare(EShareTypes::FB_FEED, {.Group = "unit", .MessageGUID = "post"});
    BeaconClient::UpdateUserData({{EVariableSpecs::HM_LEVEL, 5}});
  });
  ann.Start();
  EXPECT_EQ(1, ann.starts);
  EXPECT_EQ(0u, Asked().find("InitClient LogEvent LogShare UpdateUser GetPaymentProducts ")) << Asked();
  EXPECT_EQ(1001, ann.Do([] { return BeaconClient::USER_ID(); }));
}

TEST_F(BeaconTest, TheSessionOutlivesALostConnection) {
  ann.Start();
  const auto session = ann.Do([] { return BeaconClient::SESSION_ID(); });
  SetOffline(true);
  ann.Do([] { BeaconClient::LogEvent({.Type = EEventTypes::QUEST, .Group = "unsuspecting"}); });
  ann.Wait(20000);
  EXPECT_FALSE(ann.Do([] { return BeaconClient::SESSION_ID(); }));
  for (const char* group : {"first", "second", "third"})
    ann.Do([&] { BeaconClient::LogEvent({.Type = EEventTypes::QUEST, .Group = group}); });
  SetOffline(false);
  ann.Wait(5000);
  EXPECT_EQ(session, ann.Do([] { return BeaconClient::SESSION_ID(); }));
  std::string groups;
  const Var entries = server->Do("{'do': 'journal'}");
  for (const Var& entry : *std::get<Ref<Vars>>(entries))
    if (ToText(Field(entry, "call")).ends_with("LogEvent")) groups += ToText(Field(entry, "group")) + " ";
  EXPECT_EQ("unsuspecting first second third ", groups);
  EXPECT_EQ(1, ann.starts);
}

TEST_F(BeaconTest, WhoBeginsOfflineGetsTheSessionOnce) {
  SetOffline(true);
  ann.Start();
  ann.Wait(5000);
  EXPECT_EQ(1, ann.starts);
  EXPECT_EQ(0, ann.Do([] { return BeaconClient::USER_ID(); }));
  SetOffline(false);
  ann.Wait(20000);
  EXPECT_EQ(1001, ann.Do([] { return BeaconClient::USER_ID(); }));
  EXPECT_EQ(1, ann.starts);
  EXPECT_EQ(Asked().find("InitClient"), Asked().rfind("InitClient"));
}

struct Outage {
  const char *says, *order;
  int64_t ms;
};
const Outage kOutages[] = {
    {"faults, also for the repeated calls", "'how': 'fault', 'times': 4", 15000},
    {"refuses once", "'how': 'deny'", 8000},
    {"answers nonsense", "'how': 'null'", 8000},
};

TEST_F(BeaconTest, ARefusedSessionIsAskedForAgain) {
  for (const Outage& trouble : kOutages) {
    ServicePlayer player{server->Url(""), "200", server};
    server->Do("{'do': 'fail', 'method': 'InitClient', " + std::string(trouble.order) + "}");
    player.Start();
    EXPECT_EQ(0, player.starts) << trouble.says;
    player.Wait(trouble.ms);
    EXPECT_EQ(1, player.starts) << trouble.says;
    EXPECT_TRUE(player.Do([] { return BeaconClient::SESSION_ID(); })) << trouble.says;
  }
}

TEST_F(BeaconTest, ThePageSaysWhereThePlayerComesFrom) {
  const auto page = Make<platform::ScriptedPage>();
  page->parameterValues = {{"referrer", "ad"}, {"cityId", "5"}, {"beaconguid", "post"}, {"lang", ""}};
  std::string shared;
  int leaves = 0, orders = 0;
  std::vector<Connection> listeners;
  ann.Do([&] {
    platform::WebPage::Current().open(page);
    listeners.push_back(BeaconClient::OnSocialFeature().add([&](const Ref<Share>& share) {
      shared = share->PostGUID + (ann.starts ? " after the start" : " too early");
    }));
    listeners.push_back(ui::FullScreenManager::OnChanged().add([&] { ++leaves; }));
  });
  ann.Start();
  EXPECT_EQ("post after the start", shared);
  EXPECT_EQ("InitBeacon", page->calls.at(0).name);
  EXPECT_EQ("ad", ann.Do([] { return BeaconClient::SESSION()->Referrer; }));
  EXPECT_EQ(5, ann.Do([] { return BeaconClient::SESSION()->CityId; }));

  ann.Do([&] {
    listeners.push_back(BeaconClient::Payments()->OnRequestProcessOutstandingOrders.add([&] { ++orders; }));
    platform::WebPage::Current().receive("RemoveFullScreen", {});
    platform::WebPage::Current().receive("ProcessO", {});
  });
  EXPECT_EQ(1, leaves);
  ann.Wait(4900);
  EXPECT_EQ(0, orders);
  ann.Wait(200);
  EXPECT_EQ(1, orders);
  ann.Do([&] { listeners.clear(); });
}

TEST_F(BeaconTest, NoSecretIsLogged) {
  ann.Start();
  server->Do("{'do': 'fail', 'method': 'LogEvent', 'how': 'fault', 'times': 4}");
  ann.Do([] { BeaconClient::LogEvent({.Type = EEventTypes::QUEST, .Group = "general"}); });
  ann.Wait(5000);
  const std::string log = ann.Do([] { return Log::AllAsText(); });
  const std::string session = std::to_string(*ann.Do([] { return BeaconClient::SESSION_ID(); }));
  EXPECT_NE(std::string::npos, log.find("LogEvent")) << "what failed is named";
  EXPECT_EQ(std::string::npos, log.find("secret"));
  EXPECT_EQ(std::string::npos, log.find("=" + session + "\n"));
}
