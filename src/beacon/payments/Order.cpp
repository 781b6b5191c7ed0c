#include "beacon/payments/Order.h"

#include "beacon/BeaconClient_Payments.h"

namespace beacon {

void Order::SetDelivered() { BeaconClient::Payments()->DeliverOrder(OrderId); }

bool Order::IsPaid() const {
  const int status = OrderStatusId;
  return status == EOrderStatus::CLIENT_SETTLED || status == EOrderStatus::GATEWAY_SETTLED ||
         status == EOrderStatus::SETTLED;
}

std::string Order::ToString() const {
  return "OrderId=" + std::to_string(OrderId) + "\n\tStatus=" + EOrderStatus::ToString(OrderStatusId) +
         "\n\tDelivered=" + ToText(Delivered) + "\n\tOriginal Amount=" + std::to_string(OriginalAmount) +
         "\n\tFinal Amount=" + std::to_string(FinalAmount) + "\n\tCreated=" + ToText(DatetimeCreated) +
         "\n\tModifed=" + ToText(DatetimeModified) +
         "\n\tCouponId=" + ToText(CouponId ? Var(*CouponId) : Var());
}

}  // namespace beacon
