// Takes the player's real money: a network's pay dialog or a device's store. Networks are their own gateways.
#pragma once

#include "beacon/data/Records.h"
#include "beacon/payments/CurrencyData.h"
#include "beacon/payments/MobilePaymentOptions.h"

namespace beacon {

class PaymentData;

class IPaymentGateway {
 public:
  virtual ~IPaymentGateway() = default;

  virtual bool IsPaymentsSupported() const { return true; }
  virtual bool IsPaymentsReady() const { return IsPaymentsSupported(); }  // for a payment now

  // What became of a payment, by EOrderStatus: GATEWAY_SETTLED is paid, GATEWAY_SETTLED_FINAL has to be
  // verified by the service, GATEWAY_INITIATED will be told again.
  struct Outcome {
    int Status = 0;
    std::string NetworkOrderId, ErrorCode;
    std::optional<std::string> NetworkData, ExternalOrderId;  // a store's receipt and its own id
  };
  using OnOutcome = std::function<void(const Outcome&)>;
  virtual void RequestPayment(int64_t orderId, int32_t amount, const Ref<OrderDetail>& details,
                              const Ref<PaymentData>& payment, OnOutcome callback) = 0;
  // Whether it tells when the player gives up. One that doesn't must not keep further purchases waiting.
  virtual bool SupportsOrderCancelCallback() const = 0;

  // None until it has loaded, and where the gateway knows of no currency.
  virtual std::optional<CurrencyData> UserPreferredCurrency() const { return {}; }
  virtual void LoadUserPreferredCurrency() {}
  Signal<> OnUserPreferredCurrency;

  // The callback gets nothing where players cannot pay by their phone bill.
  virtual void LoadMobileOptions(std::function<void(const std::optional<MobilePaymentOptions>&)> callback) {
    callback(std::nullopt);
  }

  // Makes it ready again after the connection came back.
  virtual void SoftInit(std::function<void()> callback) { callback(); }
};

}  // namespace beacon
