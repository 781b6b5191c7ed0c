#include "beacon/payments/Order.h"

#include "beacon/BeaconClient_Payments.h"

namespace beacon {

void Order::SetDelivered() { BeaconClient::Payments()->DeliverOrder(OrderId); }

bool Order::IsPaid() const {
  const int status = OrderStatusId;
  return status == EOrderStatus::CLIENT_SETTLED || status == EOrderStatus::GATEWAY_SETTLED ||
         status == EOrderStatus::SETTLED;
}

}  // namespace beacon
