// Sells gems as the game does: what is paid is the player's, then the service hears of it.
#pragma once

#include "tests/support/ServicePlayer.h"

struct Shop {
  explicit Shop(ServicePlayer& player) : player(player) {}
  std::function<void(int count)> give = [this](int count) { gems += count; };

  void Buy() {
    player.Do([this] {
      using namespace beacon;
      const auto gemsForSale = BeaconClient::Payments()->GetProductByName("GEMS");
      const auto pack = PaymentData::GetPaymentDataForProduct(*gemsForSale).at(0);
      BeaconClient::Payments()->PlaceOrder(pack, util::Make<OrderDetail>(),
                                           [this](const util::Ref<Order>& order) {
                                             if (order->IsPaid()) Deliver(order);
                                           });
    });
    player.Wait(100);
  }
  // What was paid and never delivered.
  void ProcessOutstandingOrders() {
    player.Do([this] {
      beacon::BeaconClient::Payments()->GetOutstandingOrders(
          [this](const std::vector<util::Ref<beacon::Order>>& orders) {
            for (const util::Ref<beacon::Order>& order : orders) Deliver(order);
          });
    });
  }
  void Deliver(const util::Ref<beacon::Order>& order) {
    give(order->Quantity);
    order->SetDelivered();
  }
  // The network's answer to the latest payment, or to the one before.
  void Answer(int status, int back = 0) {
    player.Do([&] {
      const auto& payments = player.network->payments;
      payments.at(payments.size() - 1 - size_t(back)).callback({.Status = status, .NetworkOrderId = "n1"});
    });
  }

  ServicePlayer& player;
  int gems = 0;
};
