#include "server/service/Leaderboards.h"

#include <set>

#include "server/Rows.h"

namespace server {

using beacon::Score;

void Leaderboards::Offer(Gateway& gateway) {
  gateway.Add("Beacon.Service.Srv.", {Remote("GetScores", this, &Leaderboards::GetScores),
                                      Remote("SubmitScore", this, &Leaderboards::SubmitScore)});
}

static void Check(int type) {
  if (type != 1 && type != -1) throw BadCall("unknown type of leaderboard");
}

Bytes Leaderboards::GetScores(int64_t session, int category, int count, int, int type, const Bytes& among) {
  const Ref<beacon::Session> caller = fPeople.Caller(session);
  fJournal.Tell("category", category);
  Check(type);
  for (const Neighbours::Race& race : fNeighbours.RacesOn(category, *caller))
    Submit(race.user, caller->ApplicationId, category, race.score, race.pet, type);
  auto scores = FindAll<Score>(
      fDatabase, "SELECT * FROM score WHERE app = ? AND category = ? ORDER BY value * ? DESC, time, id",
      caller->ApplicationId, category, type);
  if (const auto ids = base::BitVector::Reader(among).GetList<int64_t>()) {
    const std::set<int64_t> users(ids->begin(), ids->end());
    std::erase_if(scores, [&](const Ref<Score>& score) { return !users.contains(score->UserId); });
  }
  scores.resize(std::min(scores.size(), size_t(std::max(count, 0))));
  return base::BinaryHelper::FromRecords(scores);
}

bool Leaderboards::SubmitScore(int64_t session, int category, int value, const std::optional<Bytes>& payload,
                               int type) {
  const Ref<beacon::Session> caller = fPeople.Caller(session);
  fJournal.Tell("category", category);
  fJournal.Tell("value", value);
  Submit(caller->UserId, caller->ApplicationId, category, value, payload.value_or(Bytes()), type);
  return true;
}

void Leaderboards::Submit(int64_t user, int app, int category, int64_t value, const Bytes& payload,
                          int type) {
  Check(type);
  fDatabase.Run(
      "INSERT INTO score VALUES(NULL, ?, ?, ?, ?, ?, ?, 0) ON CONFLICT DO UPDATE "
      "SET time = excluded.time, value = excluded.value, payload = excluded.payload "
      "WHERE excluded.value * ? > value * ?",
      app, user, category, fClock.Now().ms, value, payload, type, type);
}

}  // namespace server
