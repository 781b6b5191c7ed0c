// Small numbered values about each user, one for all applications and one for each.
#pragma once

#include "server/service/People.h"

namespace server {

class Variables {
 public:
  Variables(Database& db, Journal& journal, People& people)
      : fDatabase(db), fJournal(journal), fPeople(people) {}
  void Offer(Gateway& gateway);

  static constexpr int ALL = 0;                                     // in the place of an application
  void Add(int64_t user, int app, int variable, int64_t increase);  // to both
  void Set(int64_t user, int app, int variable, const Var& value);

  void UpdateUser(int64_t user, const std::optional<Bytes>& numbers, const std::optional<Bytes>& texts);
  Bytes GetUserVariables(int64_t session, const Bytes& variables);
  Bytes GetApplicationUserVariables(int64_t session, const Bytes& variables);
  bool SetUserVariable(int64_t session, int variable, int64_t value);
  bool SetApplicationUserVariable(int64_t session, int variable, int64_t value);

 private:
  Database& fDatabase;
  Journal& fJournal;
  People& fPeople;
};

}  // namespace server
