// Quick fingers on a slow line: whatever is bought or claimed is paid once and comes once.
#include "larch/rules/LikeOffer.h"
#include "larch/rules/Offers.h"
#include "larch/rules/PetMarket.h"
#include "larch/rules/QuestItems.h"
#include "larch/rules/Skills.h"
#include "tests/support/GameTest.h"

using namespace larch;

constexpr int kBramblehog = 5;

static int Count(const char* item) { return QuestItems::Instance()->GetQuestItemCount(item); }
static int Pets(int unitId) {
  const PlayerUnits::Pets all = PlayerUnits::Instance()->All();
  return int(std::count_if(all.begin(), all.end(), [=](const auto& pet) { return pet->UnitId == unitId; }));
}

struct Deal {
  const char* says;
  int resourceId, price;
  void (*press)();
  int (*got)();
};
const Deal kDeals[] = {
    {"a skill", CResource::COINS, 2000, [] { Skills::Instance()->UpgradeSkill(1); },
     [] { return Skill::Get(1)->Level(); }},
    {"a reward of the pet market", CResource::COINS, -1000,
     [] { PetMarket::Instance()->Claim(CResource::COINS); },
     [] { return int(!PetMarket::Instance()->CanClaim(CResource::COINS)); }},
    {"a thing of the visiting pet", CResource::CASH, 5, [] { Offers::Instance()->Buy(Offers::BAKERY); },
     [] { return Count("00122"); }},
    {"its thing of the day", CResource::CASH, 0, [] { Offers::ExecAction(Offers::COLLECT); },
     [] { return Count("00121"); }},
    {"the visiting pet", CResource::CASH, 573, [] { Offers::Instance()->BuyAll(); },
     [] { return Pets(kBramblehog); }},
    {"the liked pet", CResource::CASH, 0, LikeOffer::AwardUnit,
     [] { return Pets(Settings().LikeOfferUnitId); }},
};

using PressesTest = GameTest;

TEST_F(PressesTest, FiveInASecondAreOneDeal) {
  BeginOffer(kBramblehog);
  int64_t nextPlayer = 2000;
  for (const char* trouble : {"'delay', 'ms': 3000", "'lose'", "'withhold'"})
    for (const Deal& deal : kDeals) {
      SCOPED_TRACE(std::string(deal.says) + ", " + trouble);
      const int64_t id = ++nextPlayer;
      GamePlayer run(at, id);
      run.Do([] {
        PlayerResources::Instance()->AdjustResource({CResource::CASH, 600});
        PetMarket::Instance()->Begin();
        for (const int64_t friendId : {200, 201})
          PetMarket::Instance()->RegisterHelp(friendId, PetMarket::Instance()->BeginDate());
      });
      run.Wait(200);
      const int balance = HasIn(run, deal.resourceId);
      at.server->Do("{'do': 'fail', 'method': 'ExecCG', 'how': " + std::string(trouble) + "}");
      for (int press = 0; press < 5; ++press) {
        run.Do(deal.press);
        run.Wait(200);
      }
      run.Wait(40000);
      EXPECT_EQ(1, run.Do(deal.got));
      EXPECT_EQ(balance - deal.price, HasIn(run, deal.resourceId));
      GamePlayer again(at, id);
      EXPECT_EQ(1, again.Do(deal.got));
      EXPECT_EQ(balance - deal.price, HasIn(again, deal.resourceId));
    }
}
