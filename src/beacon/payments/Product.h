// What the service sells for real money, and at which prices.
#pragma once

#include "beacon/data/Records.h"

namespace beacon {

class PaymentData;
class Product;

class ProductPrice : public ProductPrice_DTO {
 public:
  using ProductPrice_DTO::ProductPrice_DTO;

  static Ref<ProductPrice> GetByPath(const std::string& path);  // null for an unknown one
  std::string Path() const;  // "gems__100": the product's name and the amount
  Ref<Product> ProductRef() const;

  std::optional<std::string> OverridePrice, NetworkItemId;  // a store's own price text and item
  double XREFPrice = 0;                                     // hundredths of the player's currency
};

// A price of one unit is for any amount; the others are packages.
class Product : public Product_DTO {
 public:
  using Product_DTO::Product_DTO;

  // "*" stands for every currency.
  std::vector<Ref<ProductPrice>> GetPrices(std::string_view currency = "*") const;
  std::vector<Ref<ProductPrice>> GetPackagePrices(std::string_view currency = "*") const;
  Ref<ProductPrice> GetDynamicPrice(std::string_view currency = "USD") const;  // null without one
  std::vector<Ref<PaymentData>> PaymentDataObj() const;  // the packages, as PaymentData has them
};

}  // namespace beacon
