// Lets clients in, and translates between the players' ids in the networks and here.
#pragma once

#include "server/service/ClientKeys.h"
#include "server/service/Neighbours.h"
#include "server/service/Variables.h"

namespace server {

class Sessions {
 public:
  using OptionalText = std::optional<std::string>;

  Sessions(Database& db, Journal& journal, Troubles& troubles, People& people, Variables& variables,
           Neighbours* neighbours, ClientKeys keys)
      : fDatabase(db),
        fJournal(journal),
        fTroubles(troubles),
        fPeople(people),
        fVariables(variables),
        fNeighbours(neighbours),
        fKeys(std::move(keys)) {}
  void Offer(Gateway& gateway);

  Bytes GetApplicationInfo(int app);
  Bytes InitClient(const std::string& secret, const std::string& uid, const OptionalText& referrer,
                   const OptionalText& var1, const OptionalText& var2, int city);
  void UpdateNetworkUserDetails(int64_t user, int network, const Var& unused, const OptionalText& firstName,
                                const OptionalText& lastName, const OptionalText& email, const Var& unusedToo,
                                bool isMale, const OptionalText& bigPicture, const OptionalText& picture);
  Bytes GetSnuidToUserIdList(int64_t session, const Bytes& uids);
  Bytes GetUserIdToSnuidList(int64_t session, const Bytes& users);

 private:
  struct Visitor {
    int64_t user;
    int network, app;
  };
  std::optional<Visitor> Recognise(const std::string& secret, const std::string& uid);

  Database& fDatabase;
  Journal& fJournal;
  Troubles& fTroubles;
  People& fPeople;
  Variables& fVariables;
  Neighbours* fNeighbours;  // they move in beside each player; null for none
  ClientKeys fKeys;
};

}  // namespace server
