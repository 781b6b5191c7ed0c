// People to recommend as new friends: those who want it, and the others. Those who were shown least come
// first.
#pragma once

#include "server/service/People.h"

namespace server {

class Collections {
 public:
  static constexpr int RECOMMENDED = 1;           // the only collection in use
  static constexpr int OPTED_IN = 1, OTHERS = 2;  // kinds of people in it

  Collections(Database& db, Journal& journal, People& people)
      : fDatabase(db), fJournal(journal), fPeople(people) {}
  void Offer(Gateway& gateway);

  Var UCLoadUsers(int64_t session, int optedIn, int others);
  Var GetUserCollection(int64_t session, int collection, int count);
  void UCIncrement(int64_t session, int increment, const Bytes& users);
  void IncrementUserCollectionUsers(int64_t session, int collection, int increment, const Bytes& users);

 private:
  using Found = std::vector<std::pair<int64_t, std::string>>;  // users and their names in the network
  Found Find(const beacon::Session& caller, int collection, int kind, int count) const;
  void Increment(int app, int collection, int increment, const std::vector<int64_t>& users);

  Database& fDatabase;
  Journal& fJournal;
  People& fPeople;
};

}  // namespace server
