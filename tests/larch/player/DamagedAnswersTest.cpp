// Whatever reaches the game from its servers: it neither breaks down nor stores nonsense, and the next run is
// whole again.
#include <gtest/gtest.h>

#include "larch/player/Deal.h"
#include "larch/player/PlayerWorld.h"
#include "larch/records/CResource.h"
#include "tests/support/LocalServer.h"
#include "tests/support/OnlinePlayer.h"
#include "tests/support/TemporaryFolder.h"

using namespace larch;

struct DamagedWorld : testing::Test {
  int Things(OnlinePlayer& run) {
    return run.Do([] { return PlayerWorld::Instance() ? int(PlayerWorld::Instance()->All().size()) : 0; });
  }

  TemporaryFolder folder;
  Ref<LocalServer> server = Make<LocalServer>(server::Options{.content = OnlinePlayer::SetUp(folder.path)});
};

TEST_F(DamagedWorld, IsWholeInTheNextRun) {
  const auto play = [&](OnlinePlayer& run) {
    run.Do([] { Strike({.Amounts = {{CResource::CASH, -1}, {CResource::COINS, 9}}}); });
    run.Wait(60000);
  };
  int things = 0;
  {
    OnlinePlayer first(server->Url(""), "100", server);
    first.Begin();
    ASSERT_GT(things = Things(first), 0);
  }
  for (int seed = 1; seed <= 30; ++seed) {
    SCOPED_TRACE(seed);
    {
      OnlinePlayer troubled(server->Url(""), "100", server);
      for (const char* how : {"damage", "garble", "null"})
        for (const char* method : {"Login", "ExecCG", "Ping", "GetPaymentProducts", "GetCrossPlayerData"})
          if ((seed + how[0] + method[0]) % 3 == 0)
            server->Do("{'do': 'fail', 'how': '" + std::string(how) + "', 'method': '" + method +
                       "', 'seed': " + std::to_string(seed) + "}");
      troubled.Begin();
      if (Things(troubled) > 0) play(troubled);
    }
    server->Do("{'do': 'calm'}");
    OnlinePlayer next(server->Url(""), "100", server);
    next.Begin();
    EXPECT_EQ(things, Things(next));
    const int gems = next.Has(CResource::CASH);
    EXPECT_TRUE(0 <= gems && gems <= 15) << gems;
  }
}
