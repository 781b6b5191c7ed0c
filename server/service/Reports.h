// What clients report: events of the game, and posts in the networks by which friends find into it.
#pragma once

#include "server/service/People.h"

namespace server {

class Reports {
 public:
  using OptionalText = std::optional<std::string>;

  Reports(Database& db, const ServerClock& clock, Journal& journal, People& people)
      : fDatabase(db), fClock(clock), fJournal(journal), fPeople(people) {}
  void Offer(Gateway& gateway);

  void LogEvent(int64_t session, int type, const std::string& group, const OptionalText& name,
                const OptionalText& dataX, const OptionalText& dataY, int x, int y, int64_t linked);
  void LogShare(int64_t session, int type, const std::string& guid, const OptionalText& group,
                const OptionalText& name, int64_t data, int maxHits, int64_t expiresInSeconds,
                const std::optional<Bytes>& payload);
  Var LogShareHit(int64_t session, const std::string& guid);
  Var GetShareByGUID(int64_t session, const std::string& guid);

 private:
  Ref<beacon::Share> FindShare(const std::string& guid) const;

  Database& fDatabase;
  const ServerClock& fClock;
  Journal& fJournal;
  People& fPeople;
};

}  // namespace server
