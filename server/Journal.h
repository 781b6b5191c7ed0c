// What happened, call by call, for tests and for people who look for a fault. One entry is open while a call
// is carried out. Session ids, secrets and tokens never get here; of an id the last two digits serve.
#pragma once

#include "server/ServerClock.h"

namespace server {

class Journal {
 public:
  Journal(Database& db, const ServerClock& clock, bool isOn) : fDatabase(db), fClock(clock), fIsOn(isOn) {}
  bool IsOn() const { return fIsOn; }

  void Begin(std::string_view call) { fEntry = Make<Bag>(Bag{{"call", call}}); }
  void Tell(std::string_view name, Var value) { Put(*fEntry, name, std::move(value)); }
  void End();
  void Note(std::string_view call, const Bag& told);  // all at once
  Vars Entries(int64_t from) const;

  static std::string LastDigits(int64_t id) { return "…" + std::to_string(100 + id % 100).substr(1); }

 private:
  Database& fDatabase;
  const ServerClock& fClock;
  bool fIsOn;
  Ref<Bag> fEntry = Make<Bag>();
};

}  // namespace server
