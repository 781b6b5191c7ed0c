// The game's start in both environments, with and without servers.
#include "beacon/BeaconClient.h"
#include "tests/journeys/GameRun.h"

using namespace util;
using beacon::BeaconClient;
using platform::FindOnStage;

struct StartJourney : GameJourney {};

TEST_F(StartJourney, BothEnvironmentsStartFromNothing) {
  const std::pair<const char*, const char*> entries[] = {
      {"hollowmere-web", "Ping InitClient "},
      {"hollowmere-device", "Ping InitClient "},
  };
  for (const auto& [entry, calls] : entries) {
    SCOPED_TRACE(entry);
    server.Do("{'do': 'reset'}");
    GameRun run(*this, entry);
    EXPECT_TRUE(run.Begins());
    EXPECT_TRUE(BeaconClient::SESSION_ID());
    EXPECT_EQ(0u, Asked().find(calls)) << Asked();
    EXPECT_NE(std::string::npos, Asked().find("Login InitPlayer")) << Asked();
  }
}

TEST_F(StartJourney, ADevicePlaysWithoutServers) {
  server.Kill();
  GameRun run(*this, "hollowmere-device");
  EXPECT_TRUE(run.Begins());
  EXPECT_FALSE(anvil::Core::Online());
}

TEST_F(StartJourney, APageWaitsForTheServersAndSaysSo) {
  server.Kill();
  GameRun run(*this, "hollowmere-web");
  EXPECT_FALSE(run.Begins());
  EXPECT_EQ("No connection to the server. Check your internet connection", run.Says());
  EXPECT_TRUE(FindOnStage("start-retry"));
  server.Start();
  EXPECT_TRUE(run.Begins());
  EXPECT_TRUE(anvil::Core::Online());
}
