// The service's side of the game: sessions, purchases, requests, scores. One address, one name space.
#pragma once

#include "server/service/Collections.h"
#include "server/service/Leaderboards.h"
#include "server/service/Reports.h"
#include "server/service/Requests.h"
#include "server/service/Sessions.h"
#include "server/service/Shop.h"

namespace server {

struct Service {
  Service(Database& db, const ServerClock& clock, Journal& journal, Troubles& troubles, ObjectTable& objects,
          const std::string& content)
      : people(db, clock, journal),
        variables(db, journal, people),
        sessions(db, journal, troubles, people, variables, ClientKeys(content)),
        reports(db, clock, journal, people),
        shop(db, clock, journal, people, variables),
        leaderboards(db, clock, journal, people),
        collections(db, journal, people),
        neighbours(db, clock, people, objects, NewPlayerData(content)),
        requests(db, clock, journal, people, neighbours) {}
  void Offer(Gateway& gateway) {
    sessions.Offer(gateway);
    variables.Offer(gateway);
    reports.Offer(gateway);
    shop.Offer(gateway);
    leaderboards.Offer(gateway);
    collections.Offer(gateway);
    requests.Offer(gateway);
  }

  People people;
  Variables variables;
  Sessions sessions;
  Reports reports;
  Shop shop;
  Leaderboards leaderboards;
  Collections collections;
  Neighbours neighbours;
  Requests requests;
};

}  // namespace server
