// The server's "now", which all clients take for theirs. It follows the machine's clock until a request says
// how far its client drove time; from then on it moves by these amounts alone.
#pragma once

#include "server/Database.h"

namespace server {

class ServerClock {
 public:
  explicit ServerClock(Database& db) : fDatabase(db) { Load(); }

  Date Now() const { return {fNow + (fIsDriven ? 0 : Scaled(MachineMs() - fSince))}; }
  void Drive(int64_t ms);
  void Set(Date now) { MoveTo(now.ms); }
  void SetRate(double rate);

  void Load();  // after the state was replaced

 private:
  static int64_t MachineMs();
  int64_t Scaled(int64_t ms) const { return int64_t(double(ms) * fRate); }
  void MoveTo(int64_t now);

  Database& fDatabase;
  int64_t fNow = 0, fSince = 0;  // the server's time, and the machine's when it was set
  double fRate = 1;
  bool fIsDriven = false;
};

}  // namespace server
