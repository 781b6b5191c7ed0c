// Orders for tests and scripts: {"do": word, …}. A server that was started with --control takes them by POST
// /control with the header "X-Control: 1". Those about people and purchases are in ServiceWords.cpp.
//
//   fail, noise, file, offline, calm    failures, see Troubles.h and FileServer.h; calm ends them
//   clock                               {set, add, rate}: the servers' time, in ms
//   lose-session, status                {player}; the latter also {code}, of the account
//   second-device                       {player, changes, upload}: another device logs in and plays
//   object                              {player, kind, id, types, value}: reads a stored value, or writes it
//   journal                             {from}: the calls after that entry
//   save, load, reset                   {name}: copies of the whole state
#pragma once

#include "server/Parts.h"
#include "server/service/ServiceWords.h"

namespace server {

class Control {
 public:
  explicit Control(Parts& parts) : fParts(parts) {}

  // {"do": word, …}; gives what the word answers. Throws when it cannot.
  Var Do(const Var& order);

 private:
  struct Word;
  static const Word kWords[];

  Var SetClock(const Var& order);
  Var SecondDevice(const Var& order);
  Var ChangePlayer(const Var& order);
  Var Object(const Var& order);
  Var Save(const Var& order);
  Var Load(const Var& order);
  Var Reset();

  int AppOf(const Var& order) const;
  ObjectId IdOf(const Var& order) const;
  void Write(const Var& object, const ObjectId& id);

  Parts& fParts;
  ServiceWords fServiceWords{fParts.service, fParts.db, fParts.store.Objects()};
  std::map<std::string, std::unique_ptr<Database>> fSaved;
};

}  // namespace server
