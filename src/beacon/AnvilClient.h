// The object store's view of the client: which player this is, and whether the servers are there.
#pragma once

#include "anvil/Core.h"
#include "beacon/BeaconClient.h"
#include "core/Config.h"
#include "core/NetConnectivity.h"

namespace beacon {

class AnvilClient : public anvil::IAnvilClient {
 public:
  void Construct() override {
    Keep(core::NetConnectivity::OnChanged().add([this] { OnConnectedChanged.dispatch(IsConnected()); }));
  }
  bool IsConnected() const override { return core::NetConnectivity::IsConnected(); }
  void CheckConnectivity() override { core::NetConnectivity::Check(); }
  void SetServerTime(Date now) override { core::Config::SetServerTime(now); }
  int64_t UserId() const override { return BeaconClient::USER_ID().value_or(0); }
  std::string Description() const override {
    return "Network=" + std::string(Network::ToString(BeaconClient::NetworkId()));
  }
};

}  // namespace beacon
