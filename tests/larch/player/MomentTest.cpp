#include "larch/player/Moment.h"

#include <gtest/gtest.h>

#include "larch/player/IScreens.h"
#include "tests/support/ScreenPlayer.h"

using namespace larch;

TEST(Moment, EndsWhenThePlayerTurnsToSomethingElse) {
  GameServer at;
  ScreenPlayer player(at);
  const auto begin = [&] { return player.Do(Moment::Now); };
  const auto isStill = [&](const Moment& begun) { return player.Do([&] { return begun.IsStillNow(); }); };

  const Moment waiting = begin();
  player.Wait(5000);
  EXPECT_TRUE(isStill(waiting));
  player.Tap({500, 300});
  EXPECT_FALSE(isStill(waiting));

  const Moment inTheWorld = begin();
  player.Do([] { Screens().ShowMessage("News", "A window comes by itself"); });
  EXPECT_FALSE(isStill(inTheWorld));

  const Moment atHome = begin();
  player.Do([] { PlayerWorld::Instance()->SetMode(PlayerWorld::MODE_VISIT); });
  EXPECT_FALSE(isStill(atHome));
}
