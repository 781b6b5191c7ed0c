#include "beacon/social/SocialCollections.h"

#include "beacon/BeaconClient_Variables.h"

namespace beacon {

void SocialCollections::SoftInit() {
  if (!BeaconClient::SN()->SupportsRecommendedList()) return;
  BeaconClient::Variables()->GetApplicationUserVariables(
      {EVariableSpecs::COLLECTION_OPT_IN},
      WhileAlive(this, [this](const std::vector<Ref<ApplicationUserVariable>>& found) {
        fHasOptedIn = !found.empty() && found[0]->VariableId == EVariableSpecs::COLLECTION_OPT_IN &&
                      found[0]->ValueInt.value_or(0) > 0;
      }));
}

void SocialCollections::SetOptedIn(bool value) {
  fHasOptedIn = value;
  BeaconClient::Variables()->SetApplicationUserVariableInt(EVariableSpecs::COLLECTION_OPT_IN, value);
}

void SocialCollections::LoadUsers(
    int countOptedIn, int countOthers,
    std::function<void(const std::vector<std::string>&, const std::map<int64_t, Var>&)> callback) {
  BeaconClient::Ask("UCLoadUsers", {countOptedIn, countOthers}, [callback](bool, const Var& answer) {
    std::vector<std::string> snuids;
    std::map<int64_t, Var> kinds;
    if (const Bytes* bytes = std::get_if<Bytes>(&answer))
      Guard(Log::LEVEL_WARNING, "Failed to read the recommended users, e=", [&] {
        base::BitVector::Reader in(*bytes);
        snuids = in.GetList<std::string>().value_or(snuids);
        for (const auto& [userId, kind] :
             in.GetHash<int64_t, int32_t>().value_or(std::map<int64_t, int32_t>()))
          kinds[userId] = kind;
      });
    callback(snuids, kinds);
  });
}

void SocialCollections::GetUserCollection(int collectionId, int itemCount,
                                          std::function<void(const std::vector<std::string>&)> callback) {
  BeaconClient::Ask("GetUserCollection", {collectionId, itemCount}, [callback](bool, const Var& answer) {
    std::vector<std::string> snuids;
    if (const Bytes* bytes = std::get_if<Bytes>(&answer))
      Guard(Log::LEVEL_WARNING, "Failed to read a collection of users, e=", [&] {
        snuids = base::BinaryHelper::ToList<std::string>(*bytes);
      });
    callback(snuids);
  });
}

void SocialCollections::IncrementUserCollection(int collectionId, const std::vector<int64_t>& userIds,
                                                int increment) {
  base::BitVector::Writer users;
  users.AddList(userIds);
  BeaconClient::Tell("IncrementUserCollectionUsers", {collectionId, increment, users.GetBytes()});
}

void SocialCollections::Increment(const SocialUserVector& users, int increment) {
  base::BitVector::Writer lists;
  for (const int kind : {COLLECTION_OPTED_IN, COLLECTION_OTHERS}) {
    std::vector<int64_t> ids;
    for (const Ref<SocialUser>& user : users)
      if (user->GetExternalData(SocialUser::RECOMMENDED_LIST_DATA) == Var(kind)) ids.push_back(user->UserId);
    lists.AddList(ids);
  }
  BeaconClient::Tell("UCIncrement", {increment, lists.GetBytes()});
}

}  // namespace beacon
