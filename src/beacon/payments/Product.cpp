#include "beacon/payments/Product.h"

#include <algorithm>

#include "beacon/BeaconClient_Payments.h"

namespace beacon {

// Prices of one package in several currencies share a path: the last one holds it.
Ref<ProductPrice> ProductPrice::GetByPath(const std::string& path) {
  const std::vector<Ref<ProductPrice>>& prices = BeaconClient::Payments()->ProductPrices();
  const auto found = std::find_if(prices.rbegin(), prices.rend(),
                                  [&](const Ref<ProductPrice>& price) { return price->Path() == path; });
  return found == prices.rend() ? nullptr : *found;
}

Ref<Product> ProductPrice::ProductRef() const { return BeaconClient::Payments()->GetProduct(ProductId); }
std::string ProductPrice::Path() const { return ProductRef()->Name + "__" + std::to_string(Amount); }

static std::vector<Ref<ProductPrice>> Prices(const Product& product, std::string_view currency, auto suits) {
  std::vector<Ref<ProductPrice>> found;
  for (const Ref<ProductPrice>& price : BeaconClient::Payments()->ProductPrices())
    if (price->ProductId == product.ProductId && (currency == "*" || currency == price->CurrencyId) &&
        suits(price->Amount))
      found.push_back(price);
  return found;
}

std::vector<Ref<ProductPrice>> Product::GetPrices(std::string_view currency) const {
  return Prices(*this, currency, [](int) { return true; });
}
std::vector<Ref<ProductPrice>> Product::GetPackagePrices(std::string_view currency) const {
  return Prices(*this, currency, [](int amount) { return amount > 1; });
}
Ref<ProductPrice> Product::GetDynamicPrice(std::string_view currency) const {
  const std::vector<Ref<ProductPrice>> found =
      Prices(*this, currency, [](int amount) { return amount == 1; });
  return found.empty() ? nullptr : found[0];
}

std::vector<Ref<PaymentData>> Product::PaymentDataObj() const {
  return PaymentData::GetPaymentDataForProduct(*this);
}

}  // namespace beacon
