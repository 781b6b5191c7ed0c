#include <gtest/gtest.h>

#include "core/SystemCore.h"
#include "larch/records/Expansion.h"
#include "larch/records/Food.h"
#include "larch/records/Task.h"
#include "tests/support/GamePlayer.h"

using namespace larch;

struct RecordsTest : testing::Test {
  RecordsTest() {
    SetSettings(hm::HMGameSettings());
    Database::Read(GameContent::Of().database);
  }
};

TEST_F(RecordsTest, EveryKindIsReadWhole) {
  std::vector<std::string> faults;
  const content::Tables tables("content/tables", "content/editions/hm");
  const content::Database made(tables, faults);
  EXPECT_EQ(made.pets.size(), Unit::All().size());
  EXPECT_EQ(made.buildings.size(), Building::All().size());
  EXPECT_EQ(made.tasks.size(), Task::All().size());
  EXPECT_EQ(made.collections.size(), Collection::All().size());
  EXPECT_EQ(made.foods.size(), Food::All().size());
  EXPECT_EQ(9u, Expansion::All().size());
  EXPECT_EQ(made.elements.size(), Element::All().size());
  for (const Ref<Task>& task : Task::All()) EXPECT_TRUE(task->ObjectiveRef()) << task->Id;
}

TEST_F(RecordsTest, ADamagedRecordLeavesTheOthers) {
  base::BitVector::Writer out;
  out.AddByte(EDBObjectType::FOOD);
  out.AddInt(3);
  for (const int id : {900, 901, 902}) {
    Food_DTO food;
    food.Id = id;
    const Bytes bytes = food.GetBytes();
    out.AddByteArray(id == 901 ? Bytes(bytes.begin(), bytes.begin() + 4) : bytes);
  }
  Database::Read(out.GetBytes());
  EXPECT_TRUE(Food::Get(900) && Food::Get(902));
  EXPECT_FALSE(Food::Get(901));
}

TEST_F(RecordsTest, PetsGrowByWhatTheyEat) {
  for (const auto& [eaten, level] : {std::pair(-5, 1), {0, 1}, {19, 1}, {20, 2}, {59, 2}, {60, 3}})
    EXPECT_EQ(level, Food::GetLevel(eaten)) << eaten;
  const int last = Food::GetFoodForLevel(29);
  EXPECT_EQ(29, Food::GetLevel(last - 1));
  EXPECT_EQ(30, Food::GetLevel(last));
  EXPECT_EQ(30, Food::GetLevel(INT32_MAX));
  EXPECT_EQ(0, Food::GetFoodForLevel(0) + Food::GetFoodForLevel(30) + Food::GetFoodTickForLevel(31));
}

// A kind of pet with these uses only.
static Ref<Unit> Pet(const ResourceUses& uses, int rank = UnitRank::COMMON) {
  Unit_DTO stored;
  stored.Id = 999;
  stored.RankId = rank;
  stored.ResourceUses = uses;
  return Make<Unit>(stored.GetBytes());
}

TEST_F(RecordsTest, PricesFollowFromThePetsOwn) {
  struct Case {
    int resource, price, small, large;
  };
  for (const Case& c : {Case{CResource::COINS, 5000, 833, 0},
                        {CResource::CASH, 30, 30000, 2},
                        {CResource::CASH, 1200, 1200000, 85}}) {
    const Ref<Unit> pet = Pet({{ResourceUseType::BUY_COST, c.resource, -c.price}});
    EXPECT_EQ(-c.small, pet->SmallBreedBoostCost()->Amount);
    EXPECT_EQ(-c.large, pet->LargeBreedBoostCost()->Amount);
  }
  struct Research {
    int seconds, rank, resource, price;
  };
  for (const Research& r : {Research{90, UnitRank::COMMON, CResource::COINS, 500},
                            {13 * 3600, UnitRank::COMMON, CResource::CASH, 2},
                            {3600, UnitRank::EPIC, CResource::CASH, 1},
                            {40 * 3600, UnitRank::RARE, CResource::CASH, 6}}) {
    const CResourceItem cost =
        Pet({{ResourceUseType::HATCH_COST, CResource::TIME_SECONDS, r.seconds}}, r.rank)->ResearchCost();
    EXPECT_EQ(r.resource, cost.ResourceId);
    EXPECT_EQ(-r.price, cost.Amount);
  }
  const Ref<Unit> earner = Pet({{ResourceUseType::UNIT_REVENUE, CResource::COINS, 30}});
  for (const auto& [level, coins] : {std::pair(1, 30), {10, 210}, {11, 220}, {30, 410}})
    EXPECT_DOUBLE_EQ(coins, earner->GetRevenuePerMinute(level));
}

TEST_F(RecordsTest, FromLevelToLevelPetsTakeALittleLongerToPayForThemselves) {
  std::map<int, std::pair<double, double>> all;  // prices and incomes, by level
  for (const Ref<Unit>& pet : Unit::Available())
    if (pet->DisplayOrder > 0 && pet->PurchaseCost()->ResourceId == CResource::COINS) {
      all[pet->LevelRequired].first -= pet->PurchaseCost()->Amount;
      all[pet->LevelRequired].second += pet->BaseRevenuePerMinute();
    }
  const auto minutes = [&](int level) { return all.at(level).first / all.at(level).second; };
  for (int level = 4; level < 20; ++level) {
    EXPECT_LT(minutes(level), minutes(level + 1)) << level;
    EXPECT_GT(minutes(level) * 1.7, minutes(level + 1)) << level;
  }
}

TEST_F(RecordsTest, TheLogSaysWhichRecord) {
  EXPECT_EQ("BUILDING_TYPE", EDBObjectType::ToString(EDBObjectType::BUILDING_TYPE));
  EXPECT_EQ("", EDBObjectType::ToString(15));
  EXPECT_EQ("Resource Id=1 Name=coins Amount=-50", (CResourceItem{CResource::COINS, -50}).LogText());
  EXPECT_EQ("Building Id=3 Name=Earth habitat Level Required=1", Building::Get(3)->LogText());
  EXPECT_EQ("Expansion Id=4 Location=1x1", Expansion::Get(4)->LogText());
  const std::string pet = Unit::Get(5)->LogText();
  EXPECT_TRUE(pet.starts_with("Unit Id=5 Name=Bramblehog Rank [Id=1 Name=")) << pet;
  EXPECT_TRUE(pet.ends_with("LevelRequired=1 DisplayOrder=1\n\tElements=[Element Id=4 Name=earth]\n")) << pet;
}

TEST_F(RecordsTest, RunnersSuitTracksOfTheirType) {
  const Ref<Unit> sprinter = Pet({{ResourceUseType::RACE_TYPE, CResource::NUMBER, 1}});
  for (const auto& [favored, factor] : {std::pair(1, 1.), {2, 0.8}, {5, 0.2}})
    EXPECT_DOUBLE_EQ(factor, sprinter->RaceUnitTypeFactor(favored));
}

TEST_F(RecordsTest, PicturesHaveTheirAddresses) {
  core::SystemCore::Set({.BaseCDNUrl = "http://cdn/"});
  EXPECT_EQ("http://cdn/!w/!u/0012/00120210201.pak", Settings().GetUnitGfxUrl(12, 21, 2, 7));
  EXPECT_EQ("http://cdn/!w/!b/!b.pak", Building::Get(52)->IsoUrl());
  core::SystemCore::Set({.IsMobile = true, .BaseCDNUrl = "http://cdn/", .CdnSuffix = "!h/"});
  EXPECT_EQ("http://cdn/!h/!u/0012/00120090302.pak", Settings().GetUnitGfxUrl(12, 8, 2, 15));
  EXPECT_EQ("http://cdn/!h/!b/buildings.pak|000101", Building::Get(1)->IsoUrl());
}

TEST_F(RecordsTest, ShopsShowTheTwoThatComeNext) {
  const GameServer at;
  GamePlayer player(at);
  player.Do([] {
    const int level = PlayerResources::Instance()->Level();
    int locked = 0;
    for (const Ref<Building>& building : BuildingCategory::Get(BuildingCategory::HABITAT)->Buildings())
      locked += building->LevelRequired > level;
    EXPECT_EQ(2, locked);
  });
}
