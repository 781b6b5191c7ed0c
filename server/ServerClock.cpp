#include "server/ServerClock.h"

#include <chrono>

namespace server {

constexpr double kRateUnit = 1e6;  // rates are stored as whole numbers

int64_t ServerClock::MachineMs() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

void ServerClock::Load() {
  fNow = fSince = MachineMs();
  fRate = 1;
  fIsDriven = false;
  for (Query row(fDatabase, "SELECT name, value FROM setting"); row.Next();) {
    const std::string name = row.Text(0);
    if (name == "clock-now") fNow = row.Whole(1);
    if (name == "clock-since") fSince = row.Whole(1);
    if (name == "clock-rate") fRate = double(row.Whole(1)) / kRateUnit;
    if (name == "clock-driven") fIsDriven = row.Whole(1) != 0;
  }
}

void ServerClock::MoveTo(int64_t now) {
  fNow = now;
  fSince = MachineMs();
  const std::pair<std::string, int64_t> settings[] = {{"clock-now", fNow},
                                                      {"clock-since", fSince},
                                                      {"clock-rate", int64_t(fRate * kRateUnit)},
                                                      {"clock-driven", fIsDriven}};
  for (const auto& [name, value] : settings)
    fDatabase.Run("INSERT OR REPLACE INTO setting VALUES(?, ?)", name, value);
}

void ServerClock::Drive(int64_t ms) {
  const int64_t now = Now().ms;
  if (fIsDriven && ms == 0) return;
  fIsDriven = true;
  MoveTo(now + Scaled(ms));
}

void ServerClock::SetRate(double rate) {
  const int64_t now = Now().ms;
  fRate = rate;
  MoveTo(now);
}

}  // namespace server
