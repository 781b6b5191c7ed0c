#include "beacon/social/SocialUsers.h"

#include "base/list/Enumerable.h"

namespace beacon {

constexpr int kRecommended = 20, kPicked = 40;

// ---- The start

void SocialUsers::SoftInit() {
  if (!BeaconClient::SN()->SupportsFriends()) return DispatchInit();
  if (std::exchange(fIsLoading, true)) return;
  const std::string uid = BeaconClient::SN()->UID();
  Keep(SocialUserList::CreateWithSnuids({uid})->WhenReady([this, uid](SocialUserList&) {
    fSelf = GetBySnuid(uid);
    fSelf->SNVerified = true;
    TryInit();
  }));
  BeaconClient::SN()->RequestNetworkFriends(WhileAlive(this, [this](const SNUsers& friends) {
    std::vector<std::string> snuids;
    for (const Ref<SNUser>& user : friends) {
      Add(SocialUser::NOT_CONVERTED, user->SNUID)->SetBasicSNInfo(*user);
      snuids.push_back(user->SNUID);
    }
    Keep(fFriends->OnInit.addOnce([this] { TryInit(); }));
    fFriends->LoadBySnuids(snuids);
  }));
}

void SocialUsers::TryInit() {
  if (fSelf && fFriends->IsInit()) DispatchInit();
}

// ---- People

Ref<SocialUser> SocialUsers::Add(int64_t userId, const std::string& snuid) {
  Ref<SocialUser>& user = fBySnuid[snuid];
  if (!user) user = Make<SocialUser>(snuid, userId);
  if (user->UserId <= 0) user->UserId = userId;
  return user;
}

Ref<SocialUser> SocialUsers::GetBySnuid(const std::string& snuid) const {
  const auto found = fBySnuid.find(snuid);
  return found == fBySnuid.end() ? nullptr : found->second;
}

Ref<SocialUser> SocialUsers::GetByUserId(int64_t userId) const {
  const auto found = fSnuids.find(userId);
  return found == fSnuids.end() ? nullptr : GetBySnuid(found->second);
}

void SocialUsers::GetOrLoadBySnuid(const std::string& snuid,
                                   std::function<void(const Ref<SocialUser>&)> callback) {
  if (const Ref<SocialUser> known = GetBySnuid(snuid)) return callback(known);
  SocialUserList::CreateWithSnuids({snuid})->Then(
      [callback](SocialUserList& list) { callback(list.All().at(0)); });
}

void SocialUsers::HandleSNUserInfo(const SNUsers& users) {
  for (const Ref<SNUser>& described : users)
    if (const Ref<SocialUser> user = GetBySnuid(described->SNUID)) user->SetBasicSNInfo(*described);
}

static SocialUserList::Pick Playing(bool isAppUser) {
  return [isAppUser](const SocialUserVector& users) {
    return base::From(users)
        .Where([=](const Ref<SocialUser>& user) { return user->IsAppUser == isAppUser; })
        .ToVector();
  };
}
Ref<SocialUserList> SocialUsers::AppUsers() const { return fFriends->Select(Playing(true)); }
Ref<SocialUserList> SocialUsers::NonAppUsers() const { return fFriends->Select(Playing(false)); }

Ref<SocialUserList> SocialUsers::CreateRecommendedList(const std::string& group,
                                                       const std::optional<std::string>& name,
                                                       int64_t dataInt) const {
  return SocialUserList::CreateWithRecommendedUsers(kRecommended, kRecommended)
      ->FilterForRequests(group, name, dataInt)
      ->Take(kPicked);
}

// ---- Two names for everybody

void SocialUsers::ConvertUserIds(const std::vector<int64_t>& userIds, std::function<void()> done) {
  std::vector<int64_t> unknown;
  for (const int64_t id : userIds)
    if (!GetByUserId(id)) unknown.push_back(id);
  if (unknown.empty()) return done();
  base::BitVector::Writer list;
  list.AddList(unknown);
  Convert("GetUserIdToSnuidList", list.GetBytes(), std::move(done));
}

void SocialUsers::ConvertSnuids(const std::vector<std::string>& snuids, std::function<void()> done) {
  std::vector<std::string> unknown;
  for (const std::string& snuid : snuids)
    if (const Ref<SocialUser> user = GetBySnuid(snuid); !user || user->UserId <= 0) unknown.push_back(snuid);
  if (unknown.empty()) return done();
  base::BitVector::Writer list;
  list.AddList(unknown);
  Convert("GetSnuidToUserIdList", list.GetBytes(), std::move(done));
}

void SocialUsers::Convert(const std::string& method, const Bytes& ids, std::function<void()> done) {
  BeaconClient::Learn(method, {ids}, WhileAlive(this, [this, done](const Var& answer) {
                        const auto pairs =
                            base::BitVector::Reader(std::get<Bytes>(answer)).GetHash<int64_t, std::string>();
                        for (const auto& [userId, snuid] : pairs.value_or(std::map<int64_t, std::string>())) {
                          fSnuids[userId] = snuid;
                          Add(userId, snuid);
                        }
                        Guard(Log::LEVEL_ERROR, "Failed to use the ids of users, e=", done);
                      }));
}

// ---- What others know of them

SocialUsers::ExternalDataProvider SocialUsers::GetExternalDataCB(const std::string& type) const {
  const auto found = fProviders.find(type);
  return found == fProviders.end() ? nullptr : found->second;
}

void SocialUsers::SetExternalData(const std::string& type, const ExternalData& values) {
  for (const auto& [userId, value] : values)
    if (const Ref<SocialUser> user = GetByUserId(userId)) user->SetExternalData(type, value);
}

}  // namespace beacon
