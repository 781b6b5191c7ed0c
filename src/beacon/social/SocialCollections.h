// Players who would like to meet others, and others whom they could meet. The service counts how often each
// was shown, so that everybody gets a turn.
#pragma once

#include "beacon/BeaconClient.h"
#include "beacon/social/SocialUserList.h"

namespace beacon {

class SocialCollections : public IBeaconExtension {
 public:
  static constexpr int COLLECTION_OPTED_IN = 1, COLLECTION_OTHERS = 2;
  static constexpr int RECOMMENDED_COLLECTION_ID = 1;

  void SoftInit() override;

  // Whether the player is one of them.
  bool HasOptedInForRecommended() const { return fHasOptedIn; }
  void OptInForRecommended() { SetOptedIn(true); }
  void OptOutForRecommended() { SetOptedIn(false); }

  // Their uids in the network, and the collection of each by user id.
  void LoadUsers(
      int countOptedIn, int countOthers,
      std::function<void(const std::vector<std::string>&, const std::map<int64_t, Var>&)> callback);
  void Increment(const SocialUserVector& users, int increment = 2);  // those that LoadUsers() has given

  // Of any collection that the service keeps: uids in the network, and how often users by their ids were
  // shown.
  void GetUserCollection(int collectionId, int itemCount,
                         std::function<void(const std::vector<std::string>&)> callback);
  void IncrementUserCollection(int collectionId, const std::vector<int64_t>& userIds, int increment = 2);

 private:
  void SetOptedIn(bool value);

  bool fHasOptedIn = false;
};

}  // namespace beacon
