/*
 * Reads the settings document for one target, then checks the server's clock that the same class
 * keeps. Most cases make a new Config and expect the answers of its groups. The last one uses only
 * the static time functions, with the runtime's clock moved by hand.
 */
#include "core/Config.h"

#include <gtest/gtest.h>

#include "anvil/AnvilTimer.h"
#include "platform/Runtime.h"

using namespace core;

constexpr std::string_view kDocument = R"(<config>
  <!-- what players get -->
  <beacon target="live"><application_id>7</application_id><remoting> http://live/ </remoting></beacon>
  <app target="live"><cdn/><ratio>12.7</ratio><name>Hollowmere</name></app>
  <beacon target="dev"><application_id>8</application_id><trial>1</trial></beacon>
</config>)";

TEST(Config, ReadsTheGroupsOfItsTarget) {
  const auto config = Make<Config>(kDocument, "live");
  EXPECT_EQ(config, Config::Instance());
  EXPECT_EQ("http://live/", config->GetString(Config::BEACON, "remoting"));
  // Only the dev group has a trial, so nothing leaks in from another target.
  EXPECT_EQ("", config->GetString(Config::BEACON, "trial"));
  EXPECT_EQ("", config->ApplicationCdnUrl());
  EXPECT_EQ("", config->GetString("yahoo", "game_id"));
  // Without a target the dev group is read, hence 8 and not 7.
  EXPECT_EQ(8, Make<Config>(kDocument)->GetInt(Config::BEACON, "application_id"));
}

TEST(Config, TheFirstReadingOfAKeyDecidesWhatItHolds) {
  const auto config = Make<Config>(kDocument, "live");
  // The order of these calls is the test. Read first as a number, 12.7 is cut to 12 and the text
  // is then "12"; the name becomes 0 and then "0".
  EXPECT_EQ(12, config->GetInt("app", "ratio"));
  EXPECT_EQ("12", config->GetString("app", "ratio"));
  EXPECT_EQ(0, config->GetInt("app", "name"));
  EXPECT_EQ("0", config->GetString("app", "name"));
  EXPECT_EQ("7", config->GetString("beacon", "application_id"));
  EXPECT_EQ(7, config->GetInt("beacon", "application_id"));
}

TEST(Config, ADamagedDocumentReadsAsAnEmptyOne) {
  EXPECT_EQ("", Make<Config>("<config><app target='dev'>")->ApplicationRemotingUrl());
}

TEST(Config, TheServersTimeRunsOnAndMovesStoredTimers) {
  platform::Runtime::Current().advance(500);
  const Date before = Config::ServerTime();
  platform::Runtime::Current().advance(1000);
  EXPECT_EQ(before.ms + 1000, Config::ServerTime().ms);
  // From here both clocks count on from the given time: 5000 + 20 = 5020.
  Config::SetServerTime({5000});
  platform::Runtime::Current().advance(20);
  EXPECT_EQ(5020, Config::ServerTime().ms);
  EXPECT_EQ(5020, anvil::AnvilTimer::Now().ms);
}
