// How far a player comes on the map of the races, and what boosters cost.
#include "larch/racerules/RaceStorage.h"

#include "larch/racerules/RaceLevel.h"
#include "tests/support/GameTest.h"

using namespace larch;
using State = RaceLevel::State;

struct RaceStorageTest : GameTest {
  static const Ref<RaceStorage>& Races() { return RaceStorage::Instance(); }
  static Ref<RaceLevel> Level(int level) { return RaceLevelHelper::GetLevel(1, level); }
  void Score(int level, int points) {
    player.Do([&] { Races()->AddToLevelScore(1, level, points); });
    player.Wait(100);
  }
  std::vector<int> Boosters() {
    return player.Do([] {
      std::vector<int> owned;
      for (const Ref<Booster>& booster : Booster::All()) owned.push_back(booster->Owned());
      return owned;
    });
  }
};

TEST_F(RaceStorageTest, PointsAddUpToStarsThatOpenTheRoad) {
  struct Step {
    int level, points, stars, missing, lastOpen;
  };
  const Step steps[] = {
      {1, 30999, 0, 1, 1},     {1, 1, 1, 46500, 2}, {1, 279000, 5, 0, 2},
      {2, 32000, 1, 48000, 3}, {11, 999, 0, 0, 3},  // a checkpoint counts its first places only
      {11, 1000, 5, 0, 3},
  };
  for (const Step& step : steps) {
    Score(step.level, step.points);
    player.Do([&] {
      EXPECT_EQ(step.stars, Level(step.level)->Stars()) << step.level << ", " << step.points;
      if (!Level(step.level)->IsCheckPoint()) {
        EXPECT_EQ(step.missing, Level(step.level)->ScoreForNextStar());
      }
      EXPECT_EQ(step.lastOpen, Races()->GetLastUnlockedLevel(1));
    });
  }
  for (int level = 3; level <= 10; level++) Score(level, 2000000);
  player.Do([] {
    EXPECT_EQ(12, Races()->GetLastUnlockedLevel(1)) << "twelve is open, since the checkpoint is won";
    EXPECT_EQ(State::WON, Level(11)->CheckPointState());
    EXPECT_EQ(State::LOCKED, Level(22)->CheckPointState());
    for (const auto& [level, stars] : {std::pair(11, 1), {12, 2}, {32, 2}, {33, 3}})
      EXPECT_EQ(stars, Level(level)->StarsInPreviousRequiredToUnlock()) << level;
  });
  Own(Level(11)->CheckPointUnitId());
  player.Do([] { EXPECT_EQ(State::CLAIMED, Level(11)->CheckPointState()); });
}

TEST_F(RaceStorageTest, TwoScoresAtOnceBothCount) {
  player.Do([] {
    Races()->AddToLevelScore(1, 1, 100);
    Races()->AddToLevelScore(1, 1, 20);
  });
  player.Wait(100);
  player.Do([] { EXPECT_EQ(120, Level(1)->CumulativeScore()); });
}

TEST_F(RaceStorageTest, BoostersAreBoughtOnceAndNeverOwed) {
  Give(CResource::CASH, 200);
  const int gems = Has(CResource::CASH);
  std::string told;
  const auto tell = [&](bool success) { told += success ? "yes " : "no "; };
  player.Do([&] {
    Races()->PurchaseBoosters(Booster::PackOf(true), tell);
    Races()->PurchaseBoosters(Booster::PackOf(true), tell);
  });
  player.Wait(100);
  EXPECT_EQ("no yes ", told);
  EXPECT_EQ(gems - 99, Has(CResource::CASH));
  EXPECT_EQ((std::vector{0, 50, 0, 50, 0, 50}), Boosters());

  Refuse(kHash, EAnvilHash::RACE_LEVEL_CUMULATIVE_SCORE);
  player.Do([&] { Races()->PurchaseBooster(Booster::SMALL_ROCKET, Booster::FEW, tell); });
  player.Wait(100);
  EXPECT_EQ("no yes no ", told);
  EXPECT_EQ(gems - 99, Has(CResource::CASH));

  player.Do([&] { Races()->PurchaseBooster(Booster::SMALL_ROCKET, Booster::FEW, tell); });
  player.Wait(100);
  player.Do([] {
    for (int use = 0; use < 10; use++) EXPECT_TRUE(Races()->UseBooster(Booster::SMALL_ROCKET)) << use;
    EXPECT_FALSE(Races()->UseBooster(Booster::SMALL_ROCKET)) << "the last one is under way";
  });
  player.Wait(100);
  EXPECT_EQ((std::vector{0, 50, 0, 50, 0, 50}), Boosters());
}
