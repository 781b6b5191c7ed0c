// What players send each other: calls for help, help, invitations. Each waits until its receiver has seen it.
#pragma once

#include "server/service/Neighbours.h"

namespace server {

class Requests {
 public:
  using OptionalText = std::optional<std::string>;

  Requests(Database& db, const ServerClock& clock, Journal& journal, People& people, Neighbours& neighbours)
      : fDatabase(db), fClock(clock), fJournal(journal), fPeople(people), fNeighbours(neighbours) {}
  void Offer(Gateway& gateway);

  // `to`: a user, or as a text their name in the network ("1|name" names the network, too).
  void Send(int64_t session, const Var& to, int type, const std::string& guid, const std::string& group,
            const OptionalText& name, int64_t data, int64_t expiresInSeconds,
            const std::optional<Bytes>& payload);
  void LogRequestHit(int64_t session, const std::string& guid);
  Bytes GetOutstandingRequestsApplicationLimited(int64_t session, int64_t after);
  Bytes GetRequestRecipientsSentTodayByGroup(int64_t session, const std::string& group,
                                             const OptionalText& name, int64_t data);

 private:
  struct Receiver : Identity {
    int64_t user;  // 0: they will get it when they come
  };
  Receiver Find(const Var& to, const beacon::Session& sender) const;
  bool IsHonest(const beacon::Session& sender, const std::optional<Bytes>& payload) const;

  Database& fDatabase;
  const ServerClock& fClock;
  Journal& fJournal;
  People& fPeople;
  Neighbours& fNeighbours;
};

}  // namespace server
