#include <gtest/gtest.h>

#include "anvil/RemotingServer.h"
#include "platform/Runtime.h"
#include "tests/support/LocalServer.h"

using namespace anvil;
using platform::Runtime;

struct RemotingTest : testing::Test {
  RemotingTest() { Runtime::Current().addSource(local); }
  RemotingCall::Callback Writes() {
    return [this](bool success, const Var& result, const RemotingCall&) {
      told += success ? "yes " : "no ";
      isNull = IsNull(result);
    };
  }
  Ref<LocalServer> local = Make<LocalServer>();
  std::string told;
  bool isNull = false;
};

TEST_F(RemotingTest, AFailingCallIsTriedFourTimesAndThenGivesUp) {
  const auto server = Make<RemotingServer>(local->Url("/anvil"), "Anvil.Remoting.AnvilSrv.");
  local->Do("{'do': 'fail', 'how': 'fault', 'method': 'Ping', 'times': 3}");
  RemotingCall::Exec(server, "Ping", {}, Writes());
  Runtime::Current().advance(2900);
  EXPECT_EQ("", told);
  Runtime::Current().advance(300);
  EXPECT_EQ("yes ", told);
  local->Do("{'do': 'fail', 'how': 'fault', 'method': 'Ping', 'times': 9}");
  RemotingCall::Exec(server, "Ping", {}, Writes());
  Runtime::Current().advance(10000);
  EXPECT_EQ("yes no ", told);
  EXPECT_TRUE(isNull);
}

TEST_F(RemotingTest, ALostConnectionIsOneFailureForEachCallThatWaits) {
  const auto server = Make<RemotingServer>("http://127.0.0.1:1/", "Anvil.Remoting.AnvilSrv.", 1, 100);
  for (int i = 0; i < 3; ++i) RemotingCall::Exec(server, "Ping", {"secret"}, Writes());
  Runtime::Current().advance(500);
  EXPECT_EQ("no no no ", told);
  for (const LogEntry& entry : Log::Entries()) EXPECT_EQ(std::string::npos, entry.Message.find("secret"));
}

TEST_F(RemotingTest, WhatALongEveningOfflineHasLeftIsNoPacketTooLarge) {
  const auto server = Make<RemotingServer>(local->Url("/anvil"), "Anvil.Remoting.AnvilSrv.", 0);
  int answers = 0;
  for (int i = 0; i < 1200; ++i)
    RemotingCall::Exec(server, "Ping", {},
                       [&](bool success, const Var&, const RemotingCall&) { answers += success; });
  Runtime::Current().advance(100);
  EXPECT_EQ(1200, answers);
}

TEST_F(RemotingTest, AQueueSendsOneCallATick) {
  const auto server = Make<RemotingServer>(local->Url("/anvil"), "Anvil.Remoting.AnvilSrv.", 3, 1000, true);
  server->Pause();
  for (int i = 0; i < 3; ++i) RemotingCall::Exec(server, "Ping", {}, Writes());
  Runtime::Current().advance(100);
  EXPECT_EQ("", told);
  server->Resume();
  Runtime::Current().advance(15);
  EXPECT_EQ("yes ", told);
  Runtime::Current().advance(20);
  EXPECT_EQ("yes yes yes ", told);
  EXPECT_THROW(Make<RemotingServer>("", "Beacon.Service.Srv"), std::invalid_argument);
}
