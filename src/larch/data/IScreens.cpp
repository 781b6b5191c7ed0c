#include "larch/data/IScreens.h"

#include "base/text/LocalizationManager.h"
#include "larch/data/CResource.h"

namespace larch {

namespace {
struct Statics {
  Ref<IScreens> router = Make<IScreens>();
};
}  // namespace

IScreens& Screens() { return *Context::Of<Statics>().router; }
void SetScreens(const Ref<IScreens>& router) { Context::Of<Statics>().router = router; }

void IScreens::ShowMissing(const ResourceItems& missing) {
  if (missing.empty()) return;
  const CResourceItem& first = missing.front();
  ShowMarketPopup(first.ResourceId, base::Lang("missing-lb") + " " + first.ResourceRef()->Title(), missing,
                  true);
}

// ---- Without a screen

static void Missing(const std::string& door) { Log::Info("[Screens] There is nobody to answer " + door); }

void IScreens::ShowMessage(const std::string&, const std::string&) { Missing("ShowMessage"); }
void IScreens::ShowInfo(const std::string&, const std::string&, const std::string&) { Missing("ShowInfo"); }
void IScreens::ShowConfirmation(const std::string&, const Question&,
                                const std::function<void(bool isFirst)>&) {
  Missing("ShowConfirmation");
}
void IScreens::ShowRestart(const std::string&, const std::string&, const std::string&) {
  Missing("ShowRestart");
}
void IScreens::ShowNoInternetConnection() { Missing("ShowNoInternetConnection"); }
void IScreens::ShowNoNetworkSupported(bool) { Missing("ShowNoNetworkSupported"); }
void IScreens::ShowDataMismatch(int, int, const Resolver&, const Resolver&) { Missing("ShowDataMismatch"); }
void IScreens::ShowOptionsScreen() { Missing("ShowOptionsScreen"); }
void IScreens::ShowSCT(const ui::RisingText&) { Missing("ShowSCT"); }
void IScreens::ShowHint(const std::string&) { Missing("ShowHint"); }
void IScreens::ShowRewardSCT(const CResourceItem&) { Missing("ShowRewardSCT"); }
void IScreens::ShowDrops(int, const ResourceItems&) { Missing("ShowDrops"); }
void IScreens::ShowIndicator(const std::string&) { Missing("ShowIndicator"); }
void IScreens::ShowBakeFoodPopup(const Thing&) { Missing("ShowBakeFoodPopup"); }
void IScreens::ShowBreedPopup(const Thing&, const Pet&, const Pet&, const Ref<Unit>&) {
  Missing("ShowBreedPopup");
}
void IScreens::ShowBreedResults(const Ref<Unit>&, const std::vector<Ref<Unit>>&, const Callback&,
                                const Callback&) {
  Missing("ShowBreedResults");
}
void IScreens::ShowFeedPopup(const Pet&) { Missing("ShowFeedPopup"); }
void IScreens::ShowPetMaxLevel(const Callback&) { Missing("ShowPetMaxLevel"); }
void IScreens::ShowFavoritePetScreen() { Missing("ShowFavoritePetScreen"); }
void IScreens::ShowSkillsPopup() { Missing("ShowSkillsPopup"); }
void IScreens::ShowLabScreen() { Missing("ShowLabScreen"); }
void IScreens::ShowLegendaryScreen() { Missing("ShowLegendaryScreen"); }
void IScreens::ShowNoBreedingAvailable() { Missing("ShowNoBreedingAvailable"); }
void IScreens::ShowNurseryIsFullPopup() { Missing("ShowNurseryIsFullPopup"); }
void IScreens::ShowCompleteHatchPopup(const Slot&) { Missing("ShowCompleteHatchPopup"); }
void IScreens::ShowHabitatsAreFullPopup(const Slot&) { Missing("ShowHabitatsAreFullPopup"); }
void IScreens::ShowPetDeliveredToStorage(int) { Missing("ShowPetDeliveredToStorage"); }
void IScreens::ShowSlotSpeedUpPopup(const Slot&, int, const Thing&) { Missing("ShowSlotSpeedUpPopup"); }
void IScreens::ShowBuildingSpeedUpPopup(const Thing&) { Missing("ShowBuildingSpeedUpPopup"); }
void IScreens::ShowUpgradePopup(const Thing&) { Missing("ShowUpgradePopup"); }
void IScreens::ShowAskHelpForBuildingPopup(const Thing&) { Missing("ShowAskHelpForBuildingPopup"); }
void IScreens::ShowSpecialPetsMarketPopup(const Thing&) { Missing("ShowSpecialPetsMarketPopup"); }
void IScreens::ShowExpansion(int, int) { Missing("ShowExpansion"); }
void IScreens::ShowMarketPopup(int, const std::string&, const ResourceItems&, bool) {
  Missing("ShowMarketPopup");
}
void IScreens::ShowAddResourcePopup(int, const std::string&, bool) { Missing("ShowAddResourcePopup"); }
void IScreens::ShowBuildingsMarketPopup(int, int) { Missing("ShowBuildingsMarketPopup"); }
void IScreens::ShowUnitMarketPopup(int, int) { Missing("ShowUnitMarketPopup"); }
void IScreens::ShowStoragePopup() { Missing("ShowStoragePopup"); }
void IScreens::ShowPromoScreen(const std::string&, const std::string&, const std::string&, const Callback&) {
  Missing("ShowPromoScreen");
}
void IScreens::ShowOfferScreen() { Missing("ShowOfferScreen"); }
void IScreens::ShowSpecialGemDealPopup() { Missing("ShowSpecialGemDealPopup"); }
void IScreens::ShowStarterPackPopup() { Missing("ShowStarterPackPopup"); }
void IScreens::ShowSpecialStarterPackScreen() { Missing("ShowSpecialStarterPackScreen"); }
void IScreens::ShowLikeOffer() { Missing("ShowLikeOffer"); }
void IScreens::ShowOrderInProgress() { Missing("ShowOrderInProgress"); }
void IScreens::ShowTimedOffer(const std::string&, const std::function<std::string()>&, const Callback&) {
  Missing("ShowTimedOffer");
}
void IScreens::HideTimedOffer(const std::string&) { Missing("HideTimedOffer"); }
void IScreens::ShowMobileMarketScreen() { Missing("ShowMobileMarketScreen"); }
void IScreens::ShowMobileInfoScreen(const std::string&, const ItemInfo&) { Missing("ShowMobileInfoScreen"); }
void IScreens::ShowMobileQuitGameScreen() { Missing("ShowMobileQuitGameScreen"); }
void IScreens::ShowPetMarketPopup() { Missing("ShowPetMarketPopup"); }
void IScreens::ShowInviteFriends() { Missing("ShowInviteFriends"); }
void IScreens::ShowAskForHelpPopup(const std::string&, const std::vector<std::string>&, const std::string&,
                                   int, const std::function<void(const beacon::SocialUserVector&)>&) {
  Missing("ShowAskForHelpPopup");
}
void IScreens::ShowSharePhotoPopup() { Missing("ShowSharePhotoPopup"); }
void IScreens::ShowFinishedVisit() { Missing("ShowFinishedVisit"); }
void IScreens::ShowQuestsPopup() { Missing("ShowQuestsPopup"); }
void IScreens::ShowQuestInfoPopup(int) { Missing("ShowQuestInfoPopup"); }
void IScreens::ShowCollectionsScreen() { Missing("ShowCollectionsScreen"); }
void IScreens::ShowLevelUpPopup() { Missing("ShowLevelUpPopup"); }
void IScreens::ShowRaceMap() { Missing("ShowRaceMap"); }
void IScreens::ShowChoosePetToRacePopup(const Ref<RaceLevel>&) { Missing("ShowChoosePetToRacePopup"); }
void IScreens::ShowSelectBoostersPopup(const Ref<RaceLevel>&, const Pet&) {
  Missing("ShowSelectBoostersPopup");
}
void IScreens::ShowRaceOutcomePopup(const Ref<RaceTrack>&) { Missing("ShowRaceOutcomePopup"); }
void IScreens::ShowRaceCheckPointScreen(const Ref<RaceLevel>&) { Missing("ShowRaceCheckPointScreen"); }
void IScreens::ShowRaceRewardPopup(const Ref<RaceTrack>&) { Missing("ShowRaceRewardPopup"); }
void IScreens::BeginRace(const Ref<RaceLevel>&, const Pet&, const std::vector<int>&) { Missing("BeginRace"); }
void IScreens::EndRace() { Missing("EndRace"); }

}  // namespace larch
