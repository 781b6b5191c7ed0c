#include "server/service/Shop.h"

#include "server/Rows.h"

namespace server {

using base::BinaryHelper;
using base::BitVector;
using beacon::EOrderStatus;
using beacon::EVariableSpecs;
using beacon::Order_DTO;
using beacon::Session;

void Shop::Offer(Gateway& gateway) {
  gateway.Add("Beacon.Service.Srv.",
              {
                  Remote("GetPaymentProducts", this, &Shop::GetPaymentProducts),
                  Remote("PlaceOrder", this, &Shop::PlaceOrder),
                  Remote("VerifyOrder", this, &Shop::VerifyOrder),
                  Remote("GetOrder", this, &Shop::GetOrder),
                  Remote("UpdateOrderStatus", this, &Shop::UpdateOrderStatus),
                  Remote("UpdateOrderNetworkData", this, &Shop::UpdateOrderNetworkData),
                  Remote("SetOrderDelivered", this, &Shop::SetOrderDelivered),
                  Remote("GetOutstandingOrders", this, &Shop::GetOutstandingOrders),
              });
}

Ref<Order_DTO> Shop::Find(int64_t order) const {
  fJournal.Tell("order", order);
  return FindOne<Order_DTO>(fDatabase, "SELECT * FROM purchase WHERE id = ?", order);
}

Ref<Order_DTO> Shop::Known(int64_t id) const {
  Ref<Order_DTO> order = Find(id);
  if (!order) throw BadCall("unknown order");
  return order;
}

void Shop::Save(Order_DTO& order) {
  order.DatetimeModified = fClock.Now();
  order.OrderId = SaveRow(fDatabase, "purchase", order);
}

// For payments only the networks' word counts.
static bool IsPaid(int status) {
  return status == EOrderStatus::GATEWAY_SETTLED || status == EOrderStatus::OFFER_SETTLED;
}
static bool IsForClients(int status) {
  return !IsPaid(status) && status != EOrderStatus::CLIENT_SETTLED &&
         status != EOrderStatus::GATEWAY_SETTLED_FINAL && status != EOrderStatus::SETTLED;
}

Bytes Shop::GetPaymentProducts(int64_t session) {
  const Ref<Session> caller = fPeople.Caller(session);
  const auto products = FindAll<beacon::Product_DTO>(fDatabase, "SELECT * FROM product ORDER BY id");
  for (const auto& product : products) {
    product->NetworkId = caller->NetworkId;
    product->ApplicationId = caller->ApplicationId;
  }
  BitVector::Writer out;
  out.AddByteArray(BinaryHelper::FromRecords(products));
  out.AddByteArray(BinaryHelper::FromRecords(FindAll<beacon::ProductPrice_DTO>(
      fDatabase, "SELECT price.* FROM price JOIN product ON product = id ORDER BY product, amount")));
  return out.GetBytes();
}

Bytes Shop::PlaceOrder(int64_t session, int usCents, const std::optional<std::string>&, const Bytes& payment,
                       const Bytes& details, int localAmount, double rate, bool isMobile,
                       const std::string& currency, const std::string& country, int product, int quantity) {
  fPeople.Caller(session);
  const Ref<Order_DTO> order = Make<Order_DTO>();
  order->SessionId = session;
  order->OrderStatusId = EOrderStatus::PLACED;
  order->OriginalAmount = order->FinalAmount = usCents;
  order->UserData = payment;
  order->OrderDetails = details;
  order->LocalCurrencyAmount = localAmount;
  order->XrefUsd = rate;
  order->IsMobile = isMobile;
  order->Currency = currency;
  order->Country = country;
  order->ProductId = product;
  order->Quantity = quantity;
  order->DatetimeCreated = fClock.Now();
  Save(*order);
  fJournal.Tell("order", order->OrderId);
  return order->GetBytes();
}

// A store's receipt pays one order, however often it is shown. It stays on the phone, whose player may have
// logged in or out since: the order is paid all the same, and the goods wait in the game that ordered them.
Var Shop::VerifyOrder(int64_t session, int64_t id, int network, const std::optional<std::string>& data,
                      const std::optional<std::string>& networkOrder) {
  fPeople.Caller(session);
  const Ref<Order_DTO> order = Find(id);
  const bool isStore = beacon::Network::IsMobile(network);
  if (!order || order->Delivered || !isStore || networkOrder.value_or("").empty()) return nullptr;
  if (Query(fDatabase, "SELECT id FROM purchase WHERE network_order = ? AND id <> ?", *networkOrder, id)
          .Next())
    return nullptr;
  order->NetworkOrderId = *networkOrder;
  order->NetworkData = data;
  Save(*order);
  Settle(id, EOrderStatus::GATEWAY_SETTLED);
  return Known(id)->GetBytes();
}

Var Shop::GetOrder(int64_t id) {
  const Ref<Order_DTO> order = Find(id);
  return order ? Var(order->GetBytes()) : Var();
}

// A client's news may be older than the network's: what is paid stays paid unless the money went back.
void Shop::UpdateOrderStatus(int64_t id, int status) {
  const Ref<Order_DTO> order = Known(id);
  fJournal.Tell("status", status);
  if (!IsForClients(status) || (IsPaid(order->OrderStatusId) && status != EOrderStatus::REFUNDED)) return;
  order->OrderStatusId = status;
  Save(*order);
}

void Shop::UpdateOrderNetworkData(int64_t id, const std::optional<std::string>& data,
                                  const std::optional<std::string>& networkOrder) {
  const Ref<Order_DTO> order = Known(id);
  if (IsPaid(order->OrderStatusId)) return;  // its receipt is used up and stays known
  order->NetworkData = data;
  order->NetworkOrderId = networkOrder.value_or("");
  Save(*order);
}

void Shop::SetOrderDelivered(int64_t id) {
  const Ref<Order_DTO> order = Known(id);
  order->Delivered = true;
  Save(*order);
}

Bytes Shop::GetOutstandingOrders(int64_t session) {
  const Ref<Session> caller = fPeople.Caller(session);
  return BinaryHelper::FromRecords(FindAll<Order_DTO>(
      fDatabase,
      "SELECT purchase.* FROM purchase JOIN session ON purchase.session = session.id "
      "WHERE user = ? AND app = ? AND status IN (?, ?) AND NOT is_delivered ORDER BY purchase.id",
      caller->UserId, caller->ApplicationId, EOrderStatus::GATEWAY_SETTLED, EOrderStatus::OFFER_SETTLED));
}

void Shop::Settle(int64_t id, int status) {
  const Ref<Order_DTO> order = Known(id);
  const bool isNew = status == EOrderStatus::GATEWAY_SETTLED && order->OrderStatusId != status;
  order->OrderStatusId = status;
  Save(*order);
  if (!isNew) return;
  const Ref<Session> session = fPeople.Caller(order->SessionId);
  for (const auto& [variable, increase] : {std::pair(EVariableSpecs::TRANSACTION_COUNT, 1),
                                           {EVariableSpecs::PURCHASE_AMOUNT, order->FinalAmount}})
    fVariables.Add(session->UserId, session->ApplicationId, variable, increase);
}

int64_t Shop::Add(int64_t user, int app, int product, int quantity, int status) {
  const Ref<Order_DTO> order = Make<Order_DTO>();
  order->SessionId = fPeople.LastSession(user, app)->SessionId;
  order->ProductId = product;
  order->Quantity = quantity;
  order->DatetimeCreated = fClock.Now();
  Save(*order);
  Settle(order->OrderId, status);
  return order->OrderId;
}

}  // namespace server
