#include "beacon/sn/portal/PortalConnector.h"

#include "base/RNG.h"
#include "core/Config.h"
#include "platform/extension/Extensions.h"
#include "platform/page/WebPage.h"

namespace beacon {

using core::Config;
using platform::Extensions, platform::WebPage;

constexpr Literal kEntrance = "entrance";

// Prices are shown in the portal's own money, and nobody takes it.
struct Kreds : Object, IPaymentGateway {
  bool IsPaymentsSupported() const override { return false; }
  bool SupportsOrderCancelCallback() const override { return false; }
  std::optional<CurrencyData> UserPreferredCurrency() const override { return CurrencyData{"Kreds"}; }
  void RequestPayment(int64_t, int32_t, const Ref<OrderDetail>&, const Ref<PaymentData>&,
                      OnOutcome callback) override {
    callback({.Status = EOrderStatus::GATEWAY_FAILED, .ErrorCode = "not for sale"});
  }
};

static const Ref<PortalConnector>& Made(int network) {
  return Context::Of<Ref<PortalConnector>>() = Make<PortalConnector>(network);
}

void PortalConnector::PlayInKongregate(const Networks::OnReady& ready) {
  const Ref<platform::KongregateClient>& client = Extensions::Current().kongregate;
  const std::string address = WebPage::Current().parameter("kongregate_api_path").value_or("");
  const auto uidOf = [client](const std::string&) {
    client->connect();
    return client->isGuest() ? "" : client->userId();
  };
  Made(Network::KONGREGATE)->Enter(client->onLoaded, uidOf, ready);
  client->load(address.empty() ? Config::Instance()->GetString(Config::APPLICATION, "kongregate_url")
                               : address);
}

void PortalConnector::PlayInYahoo(const Networks::OnReady& ready) {
  const Ref<platform::YahooClient>& client = Extensions::Current().yahoo;
  const auto setting = [](Literal key) { return Config::Instance()->GetString(Config::YAHOO, key); };
  const auto uidOf = [](const std::string& uid) { return uid; };
  Made(Network::YAHOO)->Enter(client->onConnected, uidOf, ready);
  client->connect(setting("game_id"), setting("connection_id"),
                  WebPage::Current().parameter("uid").value_or(""));
}

template <class Answer>
void PortalConnector::Enter(Answer& answer, std::function<std::string(const std::string&)> uidOf,
                            const Networks::OnReady& ready) {
  Keep(answer.add([this](const platform::Result<std::string>& told) {
    fCalls->Take(kEntrance, told ? Var(*told) : Var());
  }));
  fCalls->Add(kEntrance, Asked::MACHINE, WhileAlive(this, [=, this](const Var& told) {
                if (IsNull(told)) Log::Warn(Network::ToString(fNetwork) + " doesn't say who plays");
                if (!IsNull(told)) fUID = uidOf(ToText(told));
                if (fUID.empty()) fUID = platform::Device::Current().id().value_or(base::GUID::Create());
                ready(RefTo(this), fNetwork == Network::KONGREGATE ? Make<Kreds>() : nullptr);
              }));
}

void PortalConnector::RequestNetworkFriends(std::function<void(const SNUsers&)> callback) {
  if (!HasNetworkFriends()) SetNetworkFriends({});
  if (callback) callback({});
}

}  // namespace beacon
