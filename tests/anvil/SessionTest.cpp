#include <gtest/gtest.h>

#include "tests/support/LocalServer.h"
#include "tests/support/StorePlayer.h"

using namespace anvil;

struct SessionTest : testing::Test {
  StorePlayer::Options Page() { return {.url = server->Url("/anvil"), .server = server}; }
  StorePlayer::Options Device(const std::string& name = "device") {
    StorePlayer::Options options = Page();
    options.storage = folder + "/" + name;
    return options;
  }
  int CoinsOnServer() {
    return int(
        ToNumber(server->Do("{'do': 'object', 'app': 8, 'player': 1001, 'kind': 1, 'id': 12, 'types': 4}")));
  }

  std::string folder = StorePlayer::FreshFolder();
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = folder + "/content"});
};

TEST_F(SessionTest, ANewPlayerGetsTheFirstThingsAndKeepsWhatChanges) {
  {
    StorePlayer player(Page());
    player.Wait(200);
    EXPECT_EQ(500, player.Do([] {
      AnvilInt::GetInstance(12);
      platform::Runtime::Current().advance(200);
      return AnvilInt::GetInstance(12)->Value();
    }));
    player.Earn(20);
    player.Do([] {
      AnvilHash<int32_t, Bytes>::GetInstance(11)->AddOrUpdate({}, Bytes("tree"));
      AnvilList<int32_t>::GetInstance(11)->Push(7);
      AnvilString::GetInstance(62)->SetValue("999");
    });
    EXPECT_EQ(520, player.Coins());
    player.Wait(200);
    EXPECT_EQ(520, player.Coins());
    EXPECT_EQ("", player.news);
  }
  StorePlayer again(Page());
  again.Do([] {
    const auto world = AnvilHash<int32_t, Bytes>::GetInstance(11);
    const auto done = AnvilList<int32_t>::GetInstance(11);
    world->Load();
    done->Load();
    AnvilString::GetInstance(62);
    platform::Runtime::Current().advance(500);
    EXPECT_EQ((std::map<int32_t, Bytes>{{1, Bytes("rock")}, {2, Bytes("tree")}}), world->Value());
    EXPECT_TRUE(done->Contains(7));
    EXPECT_EQ("999", AnvilString::GetInstance(62)->Value());
  });
}

TEST_F(SessionTest, PlayGoesOnWithoutTheServerAndIsBroughtUpOnce) {
  {
    StorePlayer player(Device());
    player.Coins();
    player.Wait(200);
    EXPECT_EQ(500, player.Coins());
    server->Do("{'do': 'offline', 'on': true}");
    player.Earn(1);
    player.Wait(60000);
    player.Earn(2);
    player.Wait(100);
    EXPECT_EQ(503, player.Coins());
  }
  {
    StorePlayer player(Device());
    player.Coins();
    player.Wait(20000);
    EXPECT_EQ(503, player.Coins());
    player.Earn(4);
    player.Wait(100);
    server->Do("{'do': 'offline', 'on': false}");
    player.Wait(20000);
    EXPECT_EQ(507, player.Coins());
    EXPECT_EQ(507, CoinsOnServer());
    player.Earn(10);
    player.Wait(100);
    EXPECT_EQ("", player.news);
  }
  EXPECT_EQ(517, CoinsOnServer());
}
