// The networks in which this build can be played. main() says how to reach each.
#pragma once

#include "beacon/payments/IPaymentGateway.h"
#include "beacon/sn/ISNConnector.h"

namespace beacon {

class Networks {
 public:
  // Calls back once when the network has answered; without a gateway nothing can be bought there.
  using OnReady = std::function<void(const Ref<ISNConnector>&, const Ref<IPaymentGateway>&)>;
  using Maker = std::function<void(const OnReady&)>;

  static void Register(int network, Maker maker) { All()[network] = std::move(maker); }
  // For those that are ready at once and take payments themselves.
  template <class T>
  static void Register(int network) {
    Register(network, [](const OnReady& ready) {
      const Ref<T> connector = Make<T>();
      ready(connector, connector);
    });
  }
  static const Maker* Find(int network) {
    const auto found = All().find(network);
    return found == All().end() ? nullptr : &found->second;
  }

 private:
  static std::map<int, Maker>& All() { return Context::Of<std::map<int, Maker>>(); }
};

}  // namespace beacon
