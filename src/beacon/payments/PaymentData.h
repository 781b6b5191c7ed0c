// What a purchase costs, as the player pays it and in US cents. The service keeps it with the order, and what
// it keeps is what the gateway charges.
#pragma once

#include "base/record/Record.h"

namespace beacon {

using namespace util;

class Product;
class ProductPrice;

class PaymentData : public base::Record<PaymentData> {
 public:
  using Record::Record;

  // The product's packages, or one unit of it, in the player's currency: priced so by the service, or else
  // converted from US dollars.
  static std::vector<Ref<PaymentData>> GetPaymentDataForProduct(const Product& product);
  static Ref<PaymentData> GetDynamicPaymentDataForProduct(const Product& product);  // throws without a price

  int32_t LocalCurrencyAmount = 0, UsdAmount = 0;  // hundredths
  double XrefUsd = NAN;                            // units of the currency for a dollar
  int32_t ProductId = 0, Quantity = 0;
  bool IsMobile = false;
  std::string Currency, Country = "NA";
  std::optional<std::string> PricePointId;
  bool IsDynamicPricing = false;
  std::optional<std::string> OverridePrice, NetworkItemId;  // a store's own price text and item

  // What the record doesn't hold:
  Ref<ProductPrice> PP;  // it was made from
  bool HasDiscount = false, IsPromotion = false;

  int32_t QuantityForOrder() const { return IsDynamicPricing ? Quantity : 1; }  // as networks count
  std::string CurrencySymbol() const;
  std::string CurrencyFormat() const;  // of the amount in whole units
  std::string FormattedPrice() const;  // "$1.99"

  template <class IO>
  void Fields(IO& io) {
    const int version = io.Version(8, 2);
    io.Int(LocalCurrencyAmount);
    io.Int(UsdAmount);
    io.Double(XrefUsd);
    io.Int(ProductId);
    io.Int(Quantity);
    io.Bool(IsMobile);
    io.String(Currency);
    io.String(Country);
    io.String(PricePointId);
    io.Bool(IsDynamicPricing);
    if (version < 2) return;
    io.String(OverridePrice);
    io.String(NetworkItemId);
  }
};

}  // namespace beacon
