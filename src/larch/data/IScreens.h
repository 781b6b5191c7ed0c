// The doors from the game's rules to what the player sees. The popup router opens them; without one, in a
// game without a screen, each says in the log that it was asked for.
//
//   Screens().ShowMarketPopup(CResource::FOOD, …);
//
// A rule that needs another door adds it here, with its arguments, and the router its popup.
#pragma once

#include "larch/data/ResourceCollection.h"

namespace larch {

struct UniverseObject;

class IScreens : public Object {
 public:
  // The resource shop, for somebody who lacks something.
  virtual void ShowMarketPopup(int resourceId, const std::string& title, const ResourceItems& missing = {},
                               bool describesMissing = false);
  // The same for the first of what was missing for a price; nothing when the price failed otherwise.
  void ShowMissing(const ResourceItems& missing);
  // Rewards that drop out of a thing of the world. The player has them already.
  virtual void ShowDrops(int hashId, const ResourceItems& rewards);
  // An arrow to what the player should press next, if that is shown; it goes with the next press.
  virtual void ShowIndicator(const std::string& helperId);
  virtual void ShowAskHelpForBuildingPopup(const Ref<UniverseObject>& building);
  virtual void ShowExpansion(int column, int row);  // what it costs to open this land
  virtual void ShowPetDeliveredToStorage(int unitId);
  virtual void ShowMessage(const std::string& header, const std::string& message);
  virtual void ShowOrderInProgress();
  // Nothing else is possible: with its button the game starts anew.
  virtual void ShowRestart(const std::string& header, const std::string& message, const std::string& button);

  virtual void ShowNoInternetConnection();
  virtual void ShowNoNetworkSupported(bool canSupport);  // after the player has logged into a network

  // Which of the player's two games holds: whoever answers calls one of the functions, once.
  using Resolver = std::function<void()>;
  virtual void ShowDataMismatch(int serverLevel, int deviceLevel, const Resolver& withServer,
                                const Resolver& withDevice);

  // ---- What the bars around the world open. Ids below 1 stand for none.
  virtual void ShowAddResourcePopup(int resourceId, const std::string& title, bool describesMissing = false);
  virtual void ShowBuildingsMarketPopup(int category = -1, int buildingId = -1);
  virtual void ShowUnitMarketPopup(int elementId = -1, int unitId = -1);
  virtual void ShowStoragePopup();
  virtual void ShowMobileMarketScreen();  // all markets in one, on devices
  virtual void ShowCollectionsScreen();
  virtual void ShowOptionsScreen();
  virtual void ShowQuestsPopup();
  virtual void ShowQuestInfoPopup(int taskId);  // or its reward, when it is complete
  virtual void ShowSpecialGemDealPopup();
  // A short text that rises from the pointer: why nothing opens.
  virtual void ShowHint(const std::string& message);

 protected:
  void Missing(const std::string& door);
};

IScreens& Screens();
void SetScreens(const Ref<IScreens>& router);

}  // namespace larch
