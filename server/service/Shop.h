// Purchases for real money: what there is, and each order from its placing to its delivery. It never grants
// goods; clients do, once an order is paid.
#pragma once

#include "server/service/Variables.h"

namespace server {

class Shop {
 public:
  Shop(Database& db, const ServerClock& clock, Journal& journal, People& people, Variables& variables)
      : fDatabase(db), fClock(clock), fJournal(journal), fPeople(people), fVariables(variables) {}
  void Offer(Gateway& gateway);

  Bytes GetPaymentProducts(int64_t session);
  Bytes PlaceOrder(int64_t session, int usCents, const std::optional<std::string>& coupon,
                   const Bytes& payment, const Bytes& details, int localAmount, double rate, bool isMobile,
                   const std::string& currency, const std::string& country, int product, int quantity);
  Var VerifyOrder(int64_t session, int64_t order, int network, const std::optional<std::string>& data,
                  const std::optional<std::string>& networkOrder);
  Var GetOrder(int64_t order);
  void UpdateOrderStatus(int64_t order, int status);
  void UpdateOrderNetworkData(int64_t order, const std::optional<std::string>& data,
                              const std::optional<std::string>& networkOrder);
  void SetOrderDelivered(int64_t order);
  Bytes GetOutstandingOrders(int64_t session);

  // The networks' own word, which alone makes an order paid.
  void Settle(int64_t order, int status);
  int64_t Add(int64_t user, int app, int product, int quantity, int status);

 private:
  Ref<beacon::Order_DTO> Find(int64_t order) const;
  Ref<beacon::Order_DTO> Known(int64_t order) const;  // throws for an unknown one
  void Save(beacon::Order_DTO& order);

  Database& fDatabase;
  const ServerClock& fClock;
  Journal& fJournal;
  People& fPeople;
  Variables& fVariables;
};

}  // namespace server
