// However often somebody presses, and whatever becomes of the answer: what was paid has come, once.
#include "larch/market/MarketItem.h"
#include "larch/rules/Purchase.h"
#include "tests/support/GameTest.h"

using namespace larch;

namespace {

struct Goods {
  const char* name;
  int currency, price;
  Ref<MarketItem> (*offer)();
  int (*owned)();
};
const Goods kGoods[] = {
    {"a pet", CResource::COINS, 90, [] { return MarketItem::Of(Unit::Get(5)); },
     [] {
       int eggs = 0;
       for (const auto& slot : PlayerSlots::Instance()->HatcherySlots()) eggs += slot->IsActive();
       return eggs;
     }},
    {"a pack of coins", CResource::CASH, 15, [] { return MarketItem::Of(Purchase::CoinPrices().front()); },
     [] { return PlayerResources::Instance()->Coins() / 75000; }}};

struct Answer {
  const char* how;
  int comes;
};
constexpr Answer kAnswers[] = {
    {"'how': 'delay', 'ms': 3000", 1},
    {"'how': 'withhold'", 1},
    {"'how': 'lose'", 1},
    {"'how': 'twice'", 1},
    {"'how': 'refuse'", 0},
};

}  // namespace

TEST(MarketTest, FivePressesBuyOneThing) {
  for (const Goods& goods : kGoods)
    for (const Answer& answer : kAnswers) {
      SCOPED_TRACE(std::string(goods.name) + ", " + answer.how);
      const GameServer at;
      GamePlayer player(at);
      player.Do([&] { PlayerResources::Instance()->AdjustResource({goods.currency, 1000}); });
      player.Wait(1000);
      const int money = GameTest::HasIn(player, goods.currency);
      at.server->Do("{'do': 'fail', 'method': 'ExecCG', " + std::string(answer.how) + "}");
      player.Do([&] {
        const Ref<MarketItem> item = goods.offer();
        for (int press = 0; press < 5; ++press) item->Buy([] {});
      });
      player.Wait(40000);  // what was lost is sent again
      GamePlayer later(at);
      for (GamePlayer* run : {&player, &later}) {
        EXPECT_EQ(answer.comes, run->Do(goods.owned));
        EXPECT_EQ(money - answer.comes * goods.price, GameTest::HasIn(*run, goods.currency));
      }
    }
}
