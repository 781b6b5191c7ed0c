// Stands in for the social networks of the world outside: their friends, posts, albums and currencies. It
// knows all players of the service; a person without a user there is a friend who doesn't play yet.
//
//   /net/graph/…            with and without "v2.1/UID/"
//   /net/vk/method/NAME     and /net/vk/upload
//   /net/ok/upload
//   /net/paid               an order that its player has paid
//   /net/trialpay           a wall of offers that is empty
//   /net/hollowmere         the page around the game, also of /net/motorvale
#pragma once

#include "server/Journal.h"
#include "server/Troubles.h"
#include "server/service/Shop.h"

namespace server {

class Networks {
 public:
  Networks(Database& db, People& people, Shop& shop, Journal& journal, Troubles& troubles)
      : fDatabase(db), fPeople(people), fShop(shop), fJournal(journal), fTroubles(troubles) {}

  Reply Answer(const Request& request, const std::string& path);

 private:
  struct Asked;
  struct Call;
  static const Call kCalls[];

  // Those of these uids, or everybody but one.
  std::vector<Profile> Find(int network, const std::string& uids) const;
  std::vector<Profile> FriendsOf(int network, const std::string& uid) const;

  Database& fDatabase;
  People& fPeople;
  Shop& fShop;
  Journal& fJournal;
  Troubles& fTroubles;
};

}  // namespace server
