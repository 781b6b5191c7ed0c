// A large bakery shows foods that its player may not bake yet.
#include "larch/rules/Grow.h"
#include "tests/support/Errands.h"

using namespace larch;

TEST(BakeFoodScreen, WaitsForTheLevelThatAFoodNeeds) {
  constexpr int kGrandBakery = 24, kOnLevel5 = 3000;
  const GameServer at;
  Evening e(at, 1001);
  e.Have(CResource::XP, kOnLevel5);
  e.Build(kGrandBakery);
  e.player.Do([&] { Screens().ShowBakeFoodPopup(e.home); });
  const auto bakes = [&](const std::string& tile) {
    e.Press(tile);
    e.player.Wait(200);
    return e.player.Do([&] { return e.home->DefaultSlot()->IsActive(); });
  };
  EXPECT_FALSE(bakes("bake-food-screen-food-tile-5")) << "Cheese toast, level 12";
  EXPECT_TRUE(bakes("bake-food-screen-food-tile-2")) << "Sprinkle muffins, level 3, in the same window";
}
