// All buttons by which friends bring something, or stand-ins for them cost something.
#include "beacon/BeaconClient_Social.h"
#include "beacon/ServiceSession.h"
#include "larch/rules/PetMarket.h"
#include "tests/support/Errands.h"

using namespace larch;

namespace {

void OpenMarket(Evening& e) {
  e.player.Do([] {
    beacon::ServiceSession::Current().social = Make<beacon::BeaconClient_Social>();
    const Ref<PetMarket>& market = PetMarket::Instance();
    market->Begin();
    for (const int friendId : {200, 201}) market->RegisterHelp(friendId, market->BeginDate());
  });
  e.player.Wait(200);
}

const Errand kErrands[] = {
    {"a helper is hired",
     [](Evening& e) {
       e.Build(Building::PET_MARKET, 10, false);
       e.Have(CResource::CASH, 100);
     },
     [](Evening& e) {
       e.player.Do([&] { Screens().ShowAskHelpForBuildingPopup(e.home); });
       e.Press("hire-2");
     },
     CResource::CASH},
    {"a row of the market is full", OpenMarket,
     [](Evening& e) {
       e.player.Do([] { Screens().ShowPetMarketPopup(); });
       e.Press("pet-market-claim-1");
     },
     CResource::COINS},
};

}  // namespace

struct FriendsButtonsTest : ErrandsTest {};
TEST_F(FriendsButtonsTest, DoItOnceOrNotAtAll) {
  for (const Errand& errand : kErrands) ExpectOneOrNone(errand);
}
TEST_F(FriendsButtonsTest, CostWhatTheySay) {
  for (const Errand& errand : kErrands) ExpectFairPrice(errand);
}
