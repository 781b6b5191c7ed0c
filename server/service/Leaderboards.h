// The best score of each user in each category.
#pragma once

#include "server/service/Neighbours.h"

namespace server {

class Leaderboards {
 public:
  Leaderboards(Database& db, const ServerClock& clock, Journal& journal, People& people,
               const Neighbours& neighbours)
      : fDatabase(db), fClock(clock), fJournal(journal), fPeople(people), fNeighbours(neighbours) {}
  void Offer(Gateway& gateway);

  // `type`: 1 where more is better, -1 where less is. Every time scope holds all times.
  Bytes GetScores(int64_t session, int category, int count, int timeScope, int type, const Bytes& users);
  bool SubmitScore(int64_t session, int category, int value, const std::optional<Bytes>& payload, int type);

  void Submit(int64_t user, int app, int category, int64_t value, const Bytes& payload, int type);

 private:
  Database& fDatabase;
  const ServerClock& fClock;
  Journal& fJournal;
  People& fPeople;
  const Neighbours& fNeighbours;
};

}  // namespace server
