// Who plays: users, the names by which the networks know them, and their sessions.
#pragma once

#include "beacon/data/Codes.h"
#include "beacon/data/Records.h"
#include "server/Gateway.h"

namespace server {

struct Identity {
  int network;
  std::string uid;

  std::optional<int64_t> Number() const;  // nothing where the uid is none
};
// Somebody as their network describes them.
struct Profile : Identity {
  int64_t user = 0;  // 0: they don't play yet
  std::string firstName, lastName;
  bool isMale = false;
  std::string picture;
};

class People {
 public:
  People(Database& db, const ServerClock& clock, Journal& journal)
      : fDatabase(db), fClock(clock), fJournal(journal) {}

  // Whose call it is. Throws for a session that was never opened.
  Ref<beacon::Session> Caller(int64_t session);
  Ref<beacon::Session> OpenSession(int64_t user, int network, int app);
  // Where a user was last in this application; one is opened for a user who never was.
  Ref<beacon::Session> LastSession(int64_t user, int app);

  int64_t Find(const Identity& identity) const;  // 0 for nobody
  std::optional<std::string> UidOf(int64_t user, int network) const;
  std::vector<Profile> Profiles(int network) const;
  std::optional<Profile> ProfileOf(int64_t user, int network) const;
  void Describe(const Profile& profile);  // anew, but for their user id

  int64_t Add();
  void Join(int64_t user, const Identity& identity);  // from now on they are the same person

 private:
  Database& fDatabase;
  const ServerClock& fClock;
  Journal& fJournal;
};

}  // namespace server
