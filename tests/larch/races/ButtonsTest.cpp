// All buttons on the way to a race that cost something.
#include "larch/race/RaceLevel.h"
#include "larch/races/BuyBoostersPopup.h"
#include "tests/support/Errands.h"

using namespace larch;

namespace {

void HaveMoney(Evening& e) {
  e.OwnPet();
  e.Have(CResource::COINS, 10000);
  e.Have(CResource::CASH, 500);
}
void BuyBoosters(Evening& e, const char* offer) {
  e.player.Do([] { BuyBoostersPopup::Show(Booster::Get(Booster::LARGE_SLINGSHOT)); });
  e.Press(std::string("buy-boosters-") + offer);
}

const Errand kErrands[] = {
    {"a race is paid for", HaveMoney,
     [](Evening& e) {
       e.player.Do([] { Screens().ShowChoosePetToRacePopup(RaceLevelHelper::GetLevel(1, 4)); });
       e.Press("choose-pet-to-race-button");
     },
     CResource::COINS},
    {"ten boosters", HaveMoney, [](Evening& e) { BuyBoosters(e, "10"); }, CResource::CASH},
    {"fifty boosters", HaveMoney, [](Evening& e) { BuyBoosters(e, "50"); }, CResource::CASH},
    {"fifty of each kind", HaveMoney, [](Evening& e) { BuyBoosters(e, "pack"); }, CResource::CASH},
};

}  // namespace

struct RaceErrands : ErrandsTest {};

TEST_F(RaceErrands, AreDoneOnceOrNotAtAll) {
  for (const Errand& errand : kErrands) ExpectOneOrNone(errand);
}
TEST_F(RaceErrands, CostWhatTheyShow) {
  for (const Errand& errand : kErrands) ExpectFairPrice(errand);
}
