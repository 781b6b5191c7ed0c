// The game's start in both environments, with and without servers.
#include <filesystem>
#include <random>

#include "beacon/BeaconClient.h"
#include "platform/data/Xml.h"
#include "tests/journeys/GameRun.h"
#include "tests/support/Zip.h"

using namespace util;
using beacon::BeaconClient;
using platform::FindOnStage, platform::Folder;

struct StartJourney : GameJourney {
  using Entries = std::vector<std::pair<std::string, std::string>>;
  void OfferPack(const Entries& entries) {  // to a device that has none
    device.remove("cdn");
    Folder(folder.path).write("content/hm/cdn/!packed/!m_0003.zip", Bytes(Zip(entries)));
  }
  int RangesAsked() {
    int ranges = 0;
    const std::string asked = Asked();
    for (size_t at = 0; (at = asked.find("Range ", at)) != asked.npos; ++at) ++ranges;
    return ranges;
  }
};

// Keys, secrets and identities of the settings, which nobody may read in a log.
static void ExpectNoSecretIn(const std::string& log) {
  const auto settings =
      platform::Xml::Parse(platform::Files::Current().embedded("hm/config.xml").value().Text());
  const std::pair<const char*, std::vector<const char*>> keys[] = {
      {"beacon", {"secret_001", "secret_003", "secret_006", "secret_007"}},
      {"android", {"licence_key"}},
      {"app", {"ssads_app_key"}},
      {"ads", {"adColony_AppId", "adColony_VideoAdZone"}},
      {"fb", {"trial_pay_vendor_id"}},
  };
  for (const auto& [group, names] : keys)
    for (const char* name : names) {
      const std::string secret = settings->all(group).at(0).textOf(name);
      ASSERT_FALSE(secret.empty()) << name;
      EXPECT_EQ(std::string::npos, log.find(secret)) << name;
    }
}

TEST_F(StartJourney, BothEnvironmentsStartFromNothing) {
  OfferPack({{"__GFX_VERSION__.txt", "3"}});
  const std::pair<const char*, const char*> entries[] = {
      {"hollowmere-web", "Ping InitClient "},
      {"hollowmere-device", "GetApplicationInfo Range Range Ping InitClient "},
      {"hollowmere-device", "GetApplicationInfo Ping InitClient "},  // the pictures are there
  };
  for (const auto& [entry, calls] : entries) {
    SCOPED_TRACE(entry);
    server.Do("{'do': 'reset'}");
    GameRun run(*this, entry);
    EXPECT_TRUE(run.Begins());
    EXPECT_TRUE(BeaconClient::SESSION_ID());
    EXPECT_EQ(0u, Asked().find(calls)) << Asked();
    EXPECT_NE(std::string::npos, Asked().find("Login InitPlayer")) << Asked();
    ExpectNoSecretIn(Log::AllAsText());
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

TEST_F(StartJourney, ADownloadThatWasCutShortGoesOnWhereItStopped) {
  std::mt19937 random(5);
  Entries entries = {{"__GFX_VERSION__.txt", "3"}};
  for (const char* path : {"!m/!w/1.pak", "!m/!u/0001/2.pak", "!s/0001.mp3"}) {
    std::string content(300000, ' ');
    for (char& sign : content) sign = char(random());
    entries.emplace_back(path, content);
  }
  OfferPack(entries);
  server.Do("{'do': 'file', 'path': '*.zip', 'delay': 50}");
  const auto arrived = [&] {  // beside the parts lies their label
    std::error_code none;
    const std::string parts = device.path("packs/!m_0003.zip.parts");
    return std::distance(std::filesystem::directory_iterator(parts, none), {}) - 1;
  };
  {
    GameRun run(*this, "hollowmere-device");
    for (int i = 0; i < 1000 && arrived() < 40; ++i) run.Wait(10);
  }
  const int kept = int(arrived()), before = RangesAsked();
  ASSERT_GE(kept, 40);
  ASSERT_LT(kept, 60);

  server.Kill();
  GameRun run(*this, "hollowmere-device");
  EXPECT_FALSE(run.Begins());
  EXPECT_EQ("Download Failed. Check your internet connection", run.Says());
  server.Start();
  run.Tap("start-retry");
  EXPECT_TRUE(run.Begins());
  EXPECT_EQ(1 + 100 - kept, RangesAsked() - before);
  for (const auto& [path, content] : entries) EXPECT_EQ(content, device.read("cdn/" + path)->Text()) << path;
}
