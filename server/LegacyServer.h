// The game's former server. Clients still ask it for the worlds of friends, under a name space for each
// edition.
#pragma once

#include "server/Gateway.h"
#include "server/ObjectTable.h"

namespace server {

class LegacyServer {
 public:
  // An edition's players are in one of its two applications, the live one or that for tests behind it.
  LegacyServer(ObjectTable& objects, Journal& journal, int liveApp)
      : fObjects(objects), fJournal(journal), fLiveApp(liveApp) {}
  void Offer(Gateway& gateway, std::string_view nameSpace);

  Bytes LoadPlayerWorld(int64_t self, int64_t player);
  Bytes LoadPlayersXP(int64_t self, const Bytes& players);
  void ClientLog(const std::string& uid, const Var& level, const std::string& message, const Var& source);

 private:
  int AppOf(int64_t player) const { return fObjects.LastAppOf(player, fLiveApp, fLiveApp + 1); }

  ObjectTable& fObjects;
  Journal& fJournal;
  int fLiveApp;
};

}  // namespace server
