// Whether the game's servers can be reached. Asks them every 15 s, and every 2 s while they don't answer;
// their answer also sets the servers' time.
#pragma once

#include "util/util.h"

namespace core {

using namespace util;

class NetConnectivity {
 public:
  static constexpr Literal NA = "na", CONNECTED = "connected", DISCONNECTED = "disconnected";

  static const std::string& Status();  // NA until the first answer
  static bool IsConnected() { return Status() == CONNECTED; }
  static Signal<const std::string&, const std::string&>& OnChanged();  // new, former

  // Calls back when the first answer has come, or its time is over. So a start may ask early, and wait later.
  static void Begin(std::function<void()> whenTried = nullptr);
  // Asks at once. The first check sets the monitor going, so the settings must have been read.
  static void Check(std::function<void(const std::string& status)> callback = nullptr);
  static int Lag();  // ms, of the last ten answers; -1 before the first

  static void SetStatus(const std::string& status);
};

}  // namespace core
