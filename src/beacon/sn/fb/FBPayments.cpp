#include "beacon/sn/fb/FBPayments.h"

#include "beacon/BeaconClient_Payments.h"

namespace beacon {

constexpr Literal kGivenUp = "1383010";  // an error code

static int StatusOf(const std::string& answer) {
  if (answer == "completed") return EOrderStatus::GATEWAY_SETTLED;
  if (answer == "initiated") return EOrderStatus::GATEWAY_INITIATED;
  return answer == "cancelled" ? EOrderStatus::GATEWAY_CANCELLED : EOrderStatus::GATEWAY_FAILED;
}

// For the service, which keeps it with the order.
static std::string Details(const Var& answer) {
  constexpr Literal kFields[][2] = {{"errorCode=", "error_code"},     {" errorMessage=", "error_message"},
                                    {" paymentId=", "payment_id"},    {" quantity=", "quantity"},
                                    {" status=", "status"},           {" signedRequest=", "signed_request"},
                                    {" beaconOrderId=", "request_id"}};
  std::string text;
  for (const auto& [name, field] : kFields) text += name + ToText(Field(answer, field));
  return text;
}

static IPaymentGateway::Outcome OutcomeOf(const Var& answer) {
  const std::string errorCode = ToText(Field(answer, "error_code"));
  const std::string status = errorCode == kGivenUp ? "cancelled" : ToText(Field(answer, "status"));
  IPaymentGateway::Outcome outcome{.Status = StatusOf(status)};
  if (outcome.Status == EOrderStatus::GATEWAY_CANCELLED) {
    outcome.ErrorCode = errorCode;
    return outcome;
  }
  outcome.NetworkOrderId = TextOf(Field(answer, "payment_id")).value_or("");
  if (outcome.Status == EOrderStatus::GATEWAY_FAILED)
    outcome.ErrorCode = (status == "failed" ? "" : "STATUS-UNKNOWN=[" + status + "] =>") + Details(answer);
  return outcome;
}

void FBPayments::RequestPayment(int64_t orderId, int32_t, const Ref<OrderDetail>& details,
                                const Ref<PaymentData>& payment, OnOutcome callback) {
  Bag parameters = {{"product", details->ProductUrl},
                    {"quantity", std::to_string(payment->QuantityForOrder())}};
  if (payment->IsPromotion)
    parameters.insert(parameters.end(), {{"method", "fbpromotion"}, {"display", "popup"}});
  else
    parameters.insert(parameters.end(),
                      {{"method", "pay"}, {"action", "purchaseitem"}, {"request_id", orderId}});
  fNetwork->ShowDialog(parameters, [callback](const Var& answer) {
    callback(OutcomeOf(answer));
    if (IsNull(answer)) BeaconClient::Payments()->DispatchOutStandingOrders(false);  // it may be paid
  });
}

void FBPayments::LoadUserPreferredCurrency() {
  fNetwork->AskAboutPlayer("currency", WhileAlive(this, [this](const Var& answer) {
                             fCurrency = IsNull(answer) ? CurrencyData() : CurrencyData::FromFacebook(answer);
                             OnUserPreferredCurrency.dispatch();
                           }));
}

void FBPayments::LoadMobileOptions(std::function<void(const std::optional<MobilePaymentOptions>&)> callback) {
  fNetwork->AskAboutPlayer("payment_mobile_pricepoints", [callback](const Var& answer) {
    callback(IsNull(answer) ? std::optional<MobilePaymentOptions>()
                            : MobilePaymentOptions::FromFacebook(answer));
  });
}

}  // namespace beacon
