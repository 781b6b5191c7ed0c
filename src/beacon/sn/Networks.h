// The networks in which the game can be played, and how each is reached.
#pragma once

#include "beacon/payments/IPaymentGateway.h"
#include "beacon/sn/ISNConnector.h"

namespace beacon {

class Networks {
 public:
  // Calls back once when the network has answered; without a gateway nothing can be bought there.
  using OnReady = std::function<void(const Ref<ISNConnector>&, const Ref<IPaymentGateway>&)>;
  using Maker = std::function<void(const OnReady&)>;

  // In place of the one that is built in; null brings that back.
  static void Register(int network, Maker maker) { Registered()[network] = std::move(maker); }
  static const Maker* Find(int network);  // null where nobody can play

 private:
  static std::map<int, Maker>& Registered() { return Context::Of<std::map<int, Maker>>(); }
};

}  // namespace beacon
