#include "hm/HMGameSettings.h"

#include "hm/HMFeedScreen.h"
#include "hm/HMFooter.h"
#include "hm/HMHeader.h"
#include "hm/HMLevelUpScreen.h"
#include "hm/HMTakePictureScreen.h"
#include "hm/PetAtHome.h"
#include "larch/races/RaceUnit.h"
#include "larch/world/FavoriteAtHome.h"
#include "larch/world/PetAnimations.h"

namespace hm {

using namespace util;

// A device shows the pet's icon, which fills its picture.
static Ref<Object> FavoritePet(const larch::PlayerUnit& pet, const larch::Building& garden) {
  constexpr int kIdle = 1, kLargest = 3, kWidthOfIcon = 190;
  const bool isDevice = core::SystemCore::IsMobile();
  const std::string picture = pet.GetGfxUrl(isDevice ? larch::Settings().UnitViewIcon : kIdle, kLargest);
  const auto favorite = Make<larch::FavoriteAtHome>(picture, garden, isDevice ? kWidthOfIcon : 0);
  larch::PetBlink(favorite);
  return favorite;
}

Ref<larch::GameSettings> HMGameSettings() {
  const Ref<larch::GameSettings> hm = Make<larch::GameSettings>();
  hm->Code = "hm";
  hm->HasUnitDescription = true;
  hm->CashProductName = "gems";
  hm->LegacyRemotingName = "Anvil.Remoting.Ext.HM.Srv.";
  hm->GooglePlayStoreId = "game.hollowmere";
  hm->MakeHeader = HMHeader;
  hm->MakeFooter = HMFooter;
  hm->MakeLevelUpScreen = [] { return Make<HMLevelUpScreen>(); };
  hm->MakeFeedScreen = [](const Ref<larch::PlayerUnit>& pet) { return Make<HMFeedScreen>(pet); };
  hm->MakeTakePictureScreen = [] { return Make<HMTakePictureScreen>(); };
  hm->MakeResident = [](const larch::PlayerUnit& pet) { return Make<PetAtHome>(pet); };
  hm->MakeFavorite = FavoritePet;
  hm->GoalsPicture = {0, 0, 108, 120};
  hm->GoalsWord = {14, 322, 80};
  hm->MessagesNumber = {30, 16, 26};
  hm->UnitViewIcon = 9;
  hm->UnitViewWorld = 21;
  hm->UnitViewWorldDevice = 22;
  hm->UnitViewIdlePanel = 8;
  hm->UnitViewFace = 20;
  hm->UnitViewRun = 10;
  hm->UnitViewRunSize = 3;
  hm->MakeRaceUnit = [](const larch::RaceRunner& runner) { return Make<larch::RaceUnit>(runner); };
  hm->StageLevels = {7, 15};
  hm->NotEnoughResourcesSPUnitId = 231;
  hm->MobileOfferUnitId = 234;
  return hm;
}

}  // namespace hm
