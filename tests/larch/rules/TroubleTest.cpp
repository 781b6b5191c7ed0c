// Answers of the store that make no sense: whatever comes, the game goes on, and the next run finds the
// player's things as they should be.
#include <gtest/gtest.h>

#include "larch/rules/Grow.h"
#include "larch/rules/Hatch.h"
#include "larch/rules/LegendaryArtifacts.h"
#include "larch/rules/Purchase.h"
#include "larch/rules/QuestItems.h"
#include "larch/rules/Tasks.h"
#include "tests/support/GamePlayer.h"

using namespace larch;

static void DoSomeThings() {
  const Ref<Unit> kind = Unit::Get(5);
  if (Hatch::CanBeginHatch()) BuyEgg(kind);
  PlayerUnits::AwardUnit(5);
  for (const Ref<PlayerUnit>& pet : PlayerUnits::Instance()->All()) pet->FeedTick();
  LegendaryArtifacts::Instance()->Collect();
  Strike({.Amounts = {{CResource::CASH, -1}, {CResource::COINS, 10}}});
  QuestItems::Instance()->AddQuestItem("00121", 1);
  Counting({Objective::COLLECT_COINS, 0, 0, 100})(nullptr);
  for (const int id : std::vector(Tasks::Instance()->ActiveTaskIds()))
    if (const Ref<Task> task = Task::Get(id); Tasks::Instance()->IsComplete(*task))
      Tasks::Instance()->Deliver(task);
}

TEST(TroubleTest, AnswersWithoutSenseEndNoGame) {
  GameServer at;
  std::vector<std::string> ways = {"'how': 'null'", "'how': 'fault'", "'how': 'cut'",
                                   "'how': 'status', 'status': 500"};
  for (int seed = 1; seed <= 12; ++seed) ways.push_back("'how': 'garble', 'seed': " + std::to_string(seed));
  for (const std::string& way : ways) {
    {
      GamePlayer player(at);
      ASSERT_TRUE(player.Do([] { return PlayerResources::Instance()->IsInit(); })) << "after " << way;
      at.server->Do("{'do': 'fail', 'method': 'ExecCG', 'times': 3, " + way + "}");
      for (int round = 0; round < 4; ++round) {
        player.Do(DoSomeThings);
        player.Wait(2000);
      }
    }
    {  // the same while the game begins
      at.server->Do("{'do': 'fail', 'method': 'ExecCG', 'times': 1, " + way + "}");
      GamePlayer player(at);
      player.Wait(5000);
    }
    at.server->Do("{'do': 'calm'}");
  }
  GamePlayer player(at);
  player.Do([] {
    const Ref<PlayerResources>& has = PlayerResources::Instance();
    EXPECT_GE(has->Coins(), 0);
    EXPECT_GE(has->Food(), 0);
    EXPECT_LE(
        LegendaryArtifacts::Instance()->GetArtifactCount(LegendaryArtifacts::Instance()->CurrentArtifactId()),
        1);
  });
}
