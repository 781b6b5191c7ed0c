// Helping a friend during a visit: so many buildings a day, each once. A help counts with its reward, and the
// last one brings the friend's thanks:
//
//   if (Visit::Instance()->RegisterUsedBuilding(home->HashId)) …
//   Visit::Instance()->Reward(host, home->HashId, {coins, food}, [](bool success) { … });
#pragma once

#include <set>

#include "anvil/AbstractStorage.h"
#include "anvil/AnvilHash.h"
#include "beacon/social/SocialUser.h"
#include "larch/records/ResourceCollection.h"

namespace larch {

using namespace util;

class Visit : public Single<Visit, anvil::AbstractStorage> {
 public:
  static constexpr int MAX_ACTIONS = 5;
  static const ResourceItems& Thanks();

  void Construct() override;

  // Just before the friend's world is shown.
  void BeginVisit(int64_t userId, const Ref<beacon::SocialUser>& user);
  int64_t CurrentUserId() const { return fUserId; }  // -1 before any visit
  const Ref<beacon::SocialUser>& CurrentUser() const { return fUser; }

  bool RegisterUsedBuilding(int hashId);  // false when it doesn't count
  // A help that the store refuses may be given again.
  void Reward(int64_t userId, int hashId, const ResourceItems& rewards, std::function<void(bool)> done);
  bool HasUsedBuilding(int hashId) const;
  int BuildingsUsedCount() const;
  int RemainingActions() const { return MAX_ACTIONS - BuildingsUsedCount(); }
  bool HasVisitedFriend(int64_t userId) const;  // and helped there, today

  void Invalidate();
  Signal<int64_t> OnVisit;
  Signal<int64_t, int> OnUsedBuilding;
  Signal<> OnInvalidate;

 private:
  struct Day : Object {
    Date start;
    std::set<int> buildings, unrewarded;
    bool isThanked = false, isTold = false;
  };
  Ref<Day> Today() const;  // null before the first help

  Ref<anvil::AnvilHash<std::string, Date>> fLastHelp;  // by friend
  std::map<int64_t, Ref<Day>> fDays;                   // in this run, by friend
  int64_t fUserId = -1;
  Ref<beacon::SocialUser> fUser;
};

}  // namespace larch
