// One purchase for real money. The service keeps it from the moment it is placed, so that goods that were
// paid for arrive even when the game ended in between.
#pragma once

#include "beacon/payments/IPaymentGateway.h"
#include "beacon/payments/PaymentData.h"

namespace beacon {

// How far an order has come. The page, the store's receipt and the service's list may each bring the news,
// late, twice and out of order; it only goes on.
enum class OrderState { ASKED, VERIFYING, ENDED, PAID, DELIVERING, DELIVERED };

class Order : public Order_DTO {
 public:
  using Order_DTO::Order_DTO;

  // The goods are the player's and the service may forget them. Say it when the store has taken them.
  void SetDelivered();

  Ref<OrderDetail> OrderDetailsRef() const { return Make<OrderDetail>(OrderDetails.value_or(Bytes())); }
  Ref<PaymentData> PaymentDataRef() const { return Make<PaymentData>(UserData.value_or(Bytes())); }
  bool IsPaid() const;

  std::string ToString() const;  // for the log

  // What was bought and where, as the buyer says; the service doesn't hear of it.
  struct Metric {
    std::string Group, Name;
    int64_t DataInt = 0;
  };
  Metric BoughtAs;
  // Told when the service has placed the order and when its payment has ended, well or not.
  std::function<void(const Ref<Order>&)> UserCallback;
};

}  // namespace beacon
