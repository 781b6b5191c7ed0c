// Helping a friend in his world: so many buildings a day, each once. What a visitor gets for it is the
// world's matter; it asks here first:
//
//   if (Visit::Instance()->RegisterUsedBuilding(home->HashId)) …  // the reward
#pragma once

#include "anvil/AbstractStorage.h"
#include "anvil/AnvilHash.h"
#include "beacon/social/SocialUser.h"

namespace larch {

using namespace util;

class Visit : public Single<Visit, anvil::AbstractStorage> {
 public:
  static constexpr int MAX_ACTIONS = 5;

  void Construct() override;

  // Just before the friend's world is shown.
  void BeginVisit(int64_t userId, const Ref<beacon::SocialUser>& user);
  int64_t CurrentUserId() const { return fUserId; }  // -1 before any visit
  const Ref<beacon::SocialUser>& CurrentUser() const { return fUser; }

  bool RegisterUsedBuilding(int hashId);      // false when it doesn't count
  void TakeBack(int64_t userId, int hashId);  // it was never rewarded: the player may try again
  bool HasUsedBuilding(int hashId) const;
  int BuildingsUsedCount() const;
  int RemainingActions() const { return MAX_ACTIONS - BuildingsUsedCount(); }
  bool HasVisitedFriend(int64_t userId) const;  // and helped him, today

  void Invalidate();  // after each help
  Signal<int64_t> OnVisit;
  Signal<int64_t, int> OnUsedBuilding;
  Signal<> OnInvalidate;

 private:
  struct Day : Object {
    Date start;
    std::vector<int> buildings;
    bool isThanked = false;
  };
  Ref<Day> Today() const;  // null before the first help

  Ref<anvil::AnvilHash<std::string, Date>> fLastHelp;  // by friend
  std::map<int64_t, Ref<Day>> fDays;                   // in this run, by friend
  int64_t fUserId = -1;
  Ref<beacon::SocialUser> fUser;
};

}  // namespace larch
