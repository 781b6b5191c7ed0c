// Pays with Facebook's dialog, in the currency that the player prefers there.
#pragma once

#include "beacon/payments/IPaymentGateway.h"
#include "beacon/sn/fb/FBConnector.h"

namespace beacon {

class FBPayments : public Object, public IPaymentGateway {
 public:
  explicit FBPayments(Ref<FBConnector> network) : fNetwork(std::move(network)) {}

  void RequestPayment(int64_t orderId, int32_t amount, const Ref<OrderDetail>& details,
                      const Ref<PaymentData>& payment, OnOutcome callback) override;
  bool SupportsOrderCancelCallback() const override { return true; }
  std::optional<CurrencyData> UserPreferredCurrency() const override { return fCurrency; }
  void LoadUserPreferredCurrency() override;
  void LoadMobileOptions(std::function<void(const std::optional<MobilePaymentOptions>&)> callback) override;

 private:
  const Ref<FBConnector> fNetwork;
  std::optional<CurrencyData> fCurrency;
};

}  // namespace beacon
