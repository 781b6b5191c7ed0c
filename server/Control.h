// Orders for tests and scripts, one word each: failures, time, other devices, stored values, copies of all.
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
