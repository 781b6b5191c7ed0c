// Whether the game's servers can be reached.
#pragma once

#include "util/util.h"

namespace core {

using namespace util;

class NetConnectivity {
 public:
  static constexpr Literal NA = "na", CONNECTED = "connected", DISCONNECTED = "disconnected";

  static const std::string& Status() { return S().status; }  // NA until the first answer
  static bool IsConnected() { return Status() == CONNECTED; }
  static Signal<const std::string&, const std::string&>& OnChanged() { return S().onChanged; }  // new, former

  static void SetStatus(std::string status);

 private:
  struct Statics {
    std::string status = NA;
    Signal<const std::string&, const std::string&> onChanged;
  };
  static Statics& S() { return Context::Of<Statics>(); }
};

}  // namespace core
