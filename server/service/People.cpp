#include "server/service/People.h"

#include <algorithm>

#include "server/Rows.h"

namespace server {

using beacon::Session;

std::optional<int64_t> Identity::Number() const {
  const bool isNumber = !uid.empty() && uid.size() < 19 &&
                        std::all_of(uid.begin(), uid.end(), [](char c) { return '0' <= c && c <= '9'; });
  return isNumber ? std::optional<int64_t>(std::strtoll(uid.c_str(), nullptr, 10)) : std::nullopt;
}

Ref<Session> People::Caller(int64_t id) {
  fJournal.Tell("session", Journal::LastDigits(id));
  const Ref<Session> session = FindOne<Session>(fDatabase, "SELECT * FROM session WHERE id = ?", id);
  if (!session) throw BadCall("unknown session");
  fJournal.Tell("user", session->UserId);
  fJournal.Tell("app", session->ApplicationId);
  return session;
}

Ref<Session> People::OpenSession(int64_t user, int network, int app) {
  const Ref<Session> session = Make<Session>();
  session->NetworkId = network;
  session->ApplicationId = app;
  session->UserId = user;
  session->DatetimeStarted = fClock.Now();
  session->SessionId = SaveRow(fDatabase, "session", *session);
  return session;
}

Ref<Session> People::LastSession(int64_t user, int app) {
  const Ref<Session> last = FindOne<Session>(
      fDatabase, "SELECT * FROM session WHERE user = ? AND app = ? ORDER BY id DESC LIMIT 1", user, app);
  if (last) return last;
  Query row(fDatabase, "SELECT network FROM identity WHERE user = ?", user);
  if (!row.Next()) throw BadCall("unknown user");
  return OpenSession(user, int(row.Whole(0)), app);
}

int64_t People::Find(const Identity& identity) const {
  Query row(fDatabase, "SELECT user FROM identity WHERE network = ? AND uid = ?", identity.network,
            identity.uid);
  return row.Next() ? row.Whole(0) : 0;
}

static Profile ReadProfile(const Query& row) {
  return {{int(row.Whole(0)), row.Text(1)},
          row.Whole(2),
          row.Text(3),
          row.Text(4),
          row.Whole(5) != 0,
          row.Text(6)};
}

std::vector<Profile> People::Profiles(int network) const {
  std::vector<Profile> profiles;
  for (Query row(fDatabase, "SELECT * FROM identity WHERE network = ?", network); row.Next();)
    profiles.push_back(ReadProfile(row));
  return profiles;
}

std::optional<Profile> People::ProfileOf(int64_t user, int network) const {
  Query row(fDatabase, "SELECT * FROM identity WHERE user = ? AND network = ?", user, network);
  return row.Next() ? std::optional(ReadProfile(row)) : std::nullopt;
}

std::optional<std::string> People::UidOf(int64_t user, int network) const {
  const auto profile = ProfileOf(user, network);
  return profile ? std::optional(profile->uid) : std::nullopt;
}

void People::Describe(const Profile& profile) {
  fDatabase.Run(
      "INSERT INTO identity VALUES(?, ?, 0, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET first_name = "
      "excluded.first_name, "
      "last_name = excluded.last_name, is_male = excluded.is_male, picture = excluded.picture",
      profile.network, profile.uid, profile.firstName, profile.lastName, profile.isMale, profile.picture);
}

int64_t People::Add() {
  fDatabase.Run("INSERT INTO user(since) VALUES(?)", fClock.Now().ms);
  return fDatabase.LastId();
}

void People::Join(int64_t user, const Identity& identity) {
  fDatabase.Run(
      "INSERT INTO identity(network, uid, user) VALUES(?, ?, ?) ON CONFLICT DO UPDATE SET user = "
      "excluded.user",
      identity.network, identity.uid, user);
  // What was sent to them before they came.
  fDatabase.Run("UPDATE request SET user = ? WHERE user = 0 AND network = ? AND uid = ?", user,
                identity.network, identity.uid);
}

}  // namespace server
