#include "server/service/Collections.h"

namespace server {

using base::BitVector;
using beacon::Session;

void Collections::Offer(Gateway& gateway) {
  gateway.Add("Beacon.Service.Srv.",
              {
                  Remote("UCLoadUsers", this, &Collections::UCLoadUsers),
                  Remote("GetUserCollection", this, &Collections::GetUserCollection),
                  Remote("UCIncrement", this, &Collections::UCIncrement),
                  Remote("IncrementUserCollectionUsers", this, &Collections::IncrementUserCollectionUsers),
              });
}

Collections::Found Collections::Find(const Session& caller, int collection, int kind, int count) const {
  Found found;
  for (Query row(
           fDatabase,
           "SELECT identity.user, uid FROM identity "
           "LEFT JOIN variable ON variable.user = identity.user AND variable.app = ? AND id = ? "
           "LEFT JOIN collected ON collected.user = identity.user AND collected.app = ? AND collection = ? "
           "WHERE network = ? AND identity.user NOT IN (0, ?) AND (COALESCE(whole, 0) > 0) = ? "
           "AND EXISTS (SELECT * FROM session WHERE session.user = identity.user AND session.app = ?) "
           "GROUP BY identity.user ORDER BY COALESCE(count, 0), identity.user LIMIT ?",
           caller.ApplicationId, beacon::EVariableSpecs::COLLECTION_OPT_IN, caller.ApplicationId, collection,
           caller.NetworkId, caller.UserId, kind == OPTED_IN, caller.ApplicationId, std::max(count, 0));
       row.Next();)
    found.emplace_back(row.Whole(0), row.Text(1));
  return found;
}

Var Collections::UCLoadUsers(int64_t session, int optedIn, int others) {
  const Ref<Session> caller = fPeople.Caller(session);
  std::vector<std::string> uids;
  std::map<int64_t, int32_t> kinds;
  for (const auto& [kind, count] : {std::pair(OPTED_IN, optedIn), {OTHERS, others}})
    for (const auto& [user, uid] : Find(*caller, RECOMMENDED, kind, count)) {
      uids.push_back(uid);
      kinds[user] = kind;
    }
  if (uids.empty()) return nullptr;
  BitVector::Writer out;
  out.AddList(uids);
  out.AddHash(kinds);
  return out.GetBytes();
}

Var Collections::GetUserCollection(int64_t session, int collection, int count) {
  const Ref<Session> caller = fPeople.Caller(session);
  std::vector<std::string> uids;
  for (const int kind : {OPTED_IN, OTHERS})
    for (const auto& found : Find(*caller, collection, kind, count - int(uids.size())))
      uids.push_back(found.second);
  return uids.empty() ? Var() : Var(base::BinaryHelper::FromList(uids));
}

void Collections::Increment(int app, int collection, int increment, const std::vector<int64_t>& users) {
  for (const int64_t user : users)
    fDatabase.Run(
        "INSERT INTO collected VALUES(?, ?, ?, ?) ON CONFLICT DO UPDATE SET count = count + excluded.count",
        app, collection, user, increment);
}

void Collections::UCIncrement(int64_t session, int increment, const Bytes& users) {
  const int app = fPeople.Caller(session)->ApplicationId;
  BitVector::Reader in(users);
  for (int kind = OPTED_IN; kind <= OTHERS; ++kind)
    Increment(app, RECOMMENDED, increment, in.GetList<int64_t>().value_or(std::vector<int64_t>()));
}

void Collections::IncrementUserCollectionUsers(int64_t session, int collection, int increment,
                                               const Bytes& users) {
  const int app = fPeople.Caller(session)->ApplicationId;
  Increment(app, collection, increment,
            BitVector::Reader(users).GetList<int64_t>().value_or(std::vector<int64_t>()));
}

}  // namespace server
