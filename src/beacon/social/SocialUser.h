// A player or a friend. Everybody exists once, whatever list or screen shows them, so what is learnt of
// somebody is seen everywhere.
#pragma once

#include "beacon/sn/SNUser.h"

namespace beacon {

class SocialUser : public Object {
 public:
  // What others store with a user:
  static constexpr Literal BASIC_GAME_DATA = "basic-game-data",  // the experience points
      RECOMMENDED_LIST_DATA = "recommended-list-data";           // the collection, 1 or 2
  // The groups from which friends are picked:
  static constexpr Literal USER_GROUP_ALL = "all", USER_GROUP_APP_USERS = "app-users",
                           USER_GROUP_NON_APP_USERS = "non-app-users", USER_GROUP_RECOMMENDED = "recommended";

  // Those whom the service hasn't named yet, and those whom it doesn't know.
  static constexpr int64_t NOT_CONVERTED = -1, UNKNOWN = 0;

  SocialUser(std::string snuid, int64_t userId) : Snuid(std::move(snuid)), UserId(userId) {}

  const std::string Snuid;  // in the network
  int64_t UserId;           // in the service
  std::optional<std::string> FirstName, LastName, PictureUrl;
  bool IsMale = false, IsAppUser = false;
  bool HasBasicSNInfo = false;  // the network has described them
  bool SNVerified = false;      // the network knows them

  std::string FullName() const;    // as much of it as is known
  std::string ShortNameF() const;  // "Anna K."
  int64_t SnuidNumeric() const;    // -1 for an id that is no number
  std::string ToString() const;    // for the log
  void SetBasicSNInfo(const SNUser& user);

  static std::vector<std::string> ToSnuidsList(const std::vector<Ref<SocialUser>>& users);
  static std::vector<int64_t> ToSnuidListNumber(const std::vector<Ref<SocialUser>>& users);

  Var GetExternalData(const std::string& type) const;  // null for none
  void SetExternalData(const std::string& type, Var value) { fExternalData[type] = std::move(value); }

 private:
  std::map<std::string, Var> fExternalData;
};

using SocialUserVector = std::vector<Ref<SocialUser>>;

}  // namespace beacon
