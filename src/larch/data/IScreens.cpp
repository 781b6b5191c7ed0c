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

void IScreens::Missing(const std::string& door) { Log::Info("[Screens] There is no door to " + door); }

void IScreens::ShowMarketPopup(int resourceId, const std::string&, const ResourceItems&, bool) {
  Missing("the market for resource " + std::to_string(resourceId));
}
void IScreens::ShowMissing(const ResourceItems& missing) {
  if (missing.empty()) return;
  const CResourceItem& first = missing.front();
  ShowMarketPopup(first.ResourceId, base::Lang("missing-lb") + " " + first.ResourceRef()->Title(), missing,
                  true);
}
void IScreens::ShowDrops(int hashId, const ResourceItems&) {
  Missing("the drops of thing " + std::to_string(hashId));
}
void IScreens::ShowIndicator(const std::string& helperId) { Missing("the arrow to " + helperId); }
void IScreens::ShowAskHelpForBuildingPopup(const Ref<UniverseObject>&) {
  Missing("friends who help to build");
}
void IScreens::ShowExpansion(int column, int row) {
  Missing("the land at " + std::to_string(column) + ", " + std::to_string(row));
}
void IScreens::ShowPetDeliveredToStorage(int unitId) {
  Missing("the notice of pet " + std::to_string(unitId) + " in storage");
}
void IScreens::ShowMessage(const std::string& header, const std::string& message) {
  Missing("the message \"" + header + ": " + message + "\"");
}
void IScreens::ShowOrderInProgress() { Missing("the notice of an order in progress"); }
void IScreens::ShowRestart(const std::string& header, const std::string& message, const std::string&) {
  Missing("the restart after \"" + header + ": " + message + "\"");
}
void IScreens::ShowNoInternetConnection() { Missing("the notice that there is no connection"); }
void IScreens::ShowNoNetworkSupported(bool) { Missing("the notice of what this network can't do"); }
void IScreens::ShowDataMismatch(int serverLevel, int deviceLevel, const Resolver&, const Resolver&) {
  Missing("the choice between level " + std::to_string(serverLevel) + " on the server and " +
          std::to_string(deviceLevel) + " here");
}

void IScreens::ShowAddResourcePopup(int resourceId, const std::string&, bool) {
  Missing("more of resource " + std::to_string(resourceId));
}
void IScreens::ShowBuildingsMarketPopup(int, int) { Missing("the market of buildings"); }
void IScreens::ShowUnitMarketPopup(int, int) { Missing("the market of pets"); }
void IScreens::ShowStoragePopup() { Missing("the player's storage"); }
void IScreens::ShowMobileMarketScreen() { Missing("the market"); }
void IScreens::ShowCollectionsScreen() { Missing("the collections"); }
void IScreens::ShowOptionsScreen() { Missing("the options"); }
void IScreens::ShowQuestsPopup() { Missing("the quests"); }
void IScreens::ShowQuestInfoPopup(int taskId) { Missing("quest " + std::to_string(taskId)); }
void IScreens::ShowSpecialGemDealPopup() { Missing("the special offer of gems"); }
void IScreens::ShowHint(const std::string& message) { Missing("the hint \"" + message + "\""); }

}  // namespace larch
