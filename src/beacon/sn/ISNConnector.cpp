#include "beacon/sn/ISNConnector.h"

#include <algorithm>

#include "base/text/Strings.h"
#include "core/Config.h"

namespace beacon {

Ref<SNUser> ISNConnector::GetUserInfo(const std::string& uid) const {
  const auto found = fUsers.find(uid);
  return found == fUsers.end() ? nullptr : found->second;
}

Ref<SNUser> ISNConnector::Remember(const Ref<SNUser>& user) {
  Ref<SNUser>& known = fUsers[user->SNUID];
  if (!known) return known = user;
  known->FirstName = user->FirstName;
  known->LastName = user->LastName;
  known->PictureUrl = user->PictureUrl;
  known->IsAppUser = user->IsAppUser;
  return known;
}

void ISNConnector::SetNetworkFriends(const SNUsers& friends) {
  fFriends.emplace();
  for (const Ref<SNUser>& user : friends) fFriends->push_back(Remember(user));
  OnNetworkFriends.dispatch();
}

void ISNConnector::SendUserRequestTo(const SNUsers& to, const std::string& message, OnSent callback) {
  std::vector<std::string> uids;
  for (const Ref<SNUser>& user : to) uids.push_back(user->SNUID);
  SendUserRequestToSnuids(uids, message, std::move(callback));
}

bool ISNConnector::IsCapability(std::string_view name) {
  for (const Literal known : {ESNCapabilities::FRIENDS, ESNCapabilities::REQUESTS, ESNCapabilities::PHOTOS,
                              ESNCapabilities::SHARE_MESSAGES, ESNCapabilities::LIVE_SHARING})
    if (known == name) return true;
  throw std::invalid_argument("Social action=" + std::string(name) + " not defined");
}

int ISNConnector::SecondaryNetworkId() const {
  throw std::invalid_argument("Secondary network is not supported");
}
std::string ISNConnector::SecondaryUID() const {
  throw std::invalid_argument("Secondary network is not supported");
}

std::string ISNConnector::SecretOf(int network) {
  return core::Config::Instance()->GetString(core::Config::BEACON,
                                             base::Strings::Format("secret_{0:000}", network));
}

}  // namespace beacon
