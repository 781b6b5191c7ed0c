// Friends who only exist on this server: each has a world to visit, races, asks the player for help now and
// then, and may promise to help whenever they are asked.
#pragma once

#include "server/ObjectTable.h"
#include "server/service/People.h"

namespace server {

class Neighbours {
 public:
  Neighbours(Database& db, const ServerClock& clock, People& people, ObjectTable& objects)
      : fDatabase(db), fClock(clock), fPeople(people), fObjects(objects) {}

  // So that nobody plays alone: the friends of every player of this network.
  void MoveIn(int network, int app);
  // Lets one of them ask, when their time has come.
  void AskForHelp(const beacon::Session& player);
  // What those of them who have come so far have reached on a level of the race.
  struct Race {
    int64_t user;
    int score;
    Bytes pet;
  };
  std::vector<Race> RacesOn(int category, const beacon::Session& player) const;

  // Gives a user experience and a world, with pets that depend on the seed.
  void Settle(int64_t user, int app, int xp, uint32_t seed);

  // {from, to, group, data}, and what the group's requests tell beyond that: "key", "begin", "item" …
  void Ask(const Var& order, int app);

  // From now on this user answers this group, or all with "", when so much time has passed.
  void PromiseHelp(int64_t user, const std::string& group, int64_t delayMs);
  // Lets those who promised it answer what this player asked.
  void Help(int64_t player, int app);

 private:
  void Send(const beacon::Session& from, int64_t to, const std::string& group, int64_t data,
            const Vars& told);

  Database& fDatabase;
  const ServerClock& fClock;
  People& fPeople;
  ObjectTable& fObjects;
};

}  // namespace server
