#include "larch/rules/WrongDates.h"

#include <gtest/gtest.h>

#include "larch/player/PlayerSlots.h"
#include "larch/player/PlayerUnits.h"
#include "larch/player/PlayerWorld.h"
#include "larch/rules/CollectionController.h"
#include "larch/rules/FavoriteUnitController.h"
#include "larch/rules/Offers.h"
#include "larch/rules/Visit.h"
#include "tests/support/GameTest.h"
#include "tests/support/LocalServer.h"
#include "tests/support/OnlinePlayer.h"
#include "tests/support/TemporaryFolder.h"

using namespace larch;

// Two days ahead, the player has set an egg, collected from a pet, begun a home, helped a friend and found
// what a pet has lost.
TEST(WrongDates, CostNobodyAnyWaiting) {
  const TemporaryFolder folder;
  const Ref<LocalServer> server =
      Make<LocalServer>(server::Options{.content = OnlinePlayer::SetUp(folder.path)});
  const auto nest = [] { return PlayerSlots::Instance()->HatcherySlots().front(); };
  {
    OnlinePlayer player(server->Url(""), "100", server);
    player.Begin();
    player.Do([&] {
      const Date ahead{core::Config::ServerTime().ms + 2 * 86400000};
      nest()->Set(ahead, 60, HatchSlot::Create(5)->GetBytes());
      const Ref<PlayerUnit> pet = PlayerUnit::Create(5, PlayerUnits::IN_STORAGE);
      pet->LastCollected = ahead;
      PlayerUnits::Instance()->Insert(pet);
      const Ref<UniverseObject> home =
          UniverseObject::Create(*Building::Get(Building::HABITAT_EARTH), 10, 10);
      home->ConstructionState->BegunBuilding = ahead;
      PlayerWorld::Instance()->Insert(home);
      anvil::AnvilHash<std::string, Date>::GetInstance(EAnvilHash::VISITED_FRIENDS)->AddOrUpdate("7", ahead);
      anvil::AnvilDate::GetInstance(EAnvilObjects::OFFER_COLLECT_TIMER)->SetValue(ahead);
    });
    player.Wait(500);
  }
  OnlinePlayer player(server->Url(""), "100", server);
  player.Begin();
  player.Wait(70000);
  player.Do([&] {
    EXPECT_TRUE(nest()->IsComplete());
    EXPECT_GT(PlayerUnits::Instance()->All().at(0)->CurrentCoins(), 0);
    EXPECT_EQ(UniverseObject::STATE_WAITING_TO_FINALIZE,
              PlayerWorld::Instance()->GetByBuildingId(Building::HABITAT_EARTH).at(0)->State());
    EXPECT_FALSE(Visit::Instance()->HasVisitedFriend(7));
    EXPECT_EQ(0, Offers::Instance()->CollectTimerRemainingSeconds());
  });
}

// The store gives the highest number again.
struct Successors : GameTest {
  void Sell(const Thing& thing) {
    player.Do([&] { Strike({.Deeds = {PlayerWorld::Instance()->Removing(thing)}}); });
    player.Wait(200);
  }
};

TEST_F(Successors, InheritNothing) {
  const Thing garden = Build(Building::FAVORITE_PET_GARDEN);
  const auto favorite = [&] {
    return player.Do([&] { return FavoriteUnitController(garden->HashId).PlayerUnitHashId(); });
  };
  const Pet loved = Own(5);
  player.Do([&] { FavoriteUnitController(garden->HashId).SetUnit(loved->HashId); });
  player.Wait(200);
  EXPECT_EQ(loved->HashId, favorite());
  player.Do([&] { PlayerUnits::Instance()->Sell(loved); });
  player.Wait(200);
  EXPECT_EQ(loved->HashId, Own(1)->HashId) << "another one has its number";
  EXPECT_EQ(FavoriteUnitController::NONE, favorite());

  const Thing crystal = Build(Building::EARTH_CRYSTAL);
  player.Do([&] { crystal->Controller()->CompleteWork(); });
  player.Wait(200);
  EXPECT_TRUE(player.Do([&] { return crystal->Controller()->IsWorking(); }));
  Sell(crystal);
  const Thing factory = Build(Building::FOOD_FACTORY_1);
  EXPECT_EQ(crystal->HashId, factory->HashId);
  EXPECT_TRUE(player.Do([&] { return factory->Controller()->IsWorkComplete(); })) << "a new one is ready";
}
