#include "beacon/payments/CashOfferData.h"

#include "base/text/Strings.h"
#include "beacon/BeaconClient_Payments.h"
#include "beacon/payments/CashOfferManager.h"
#include "core/Config.h"

namespace beacon {

int32_t CashOfferItemData::LocalCurrencyAmount() const {
  return ToInt32(UsdAmount * BeaconClient::Payments()->UserPreferredCurrency().USDExchangeInverse);
}

Ref<PaymentData> CashOfferItemData::PD() const {
  const Ref<BeaconClient_Payments>& payments = BeaconClient::Payments();
  const Ref<CashOfferManager>& offers = CashOfferManager::Instance();
  const Ref<Product> product =
      payments && offers ? payments->GetProductByName(offers->RewardProductName()) : nullptr;
  if (!product) return nullptr;
  const CurrencyData currency = payments->UserPreferredCurrency();
  const Ref<PaymentData> price = Make<PaymentData>();
  price->LocalCurrencyAmount = LocalCurrencyAmount();
  price->UsdAmount = UsdAmount;
  price->XrefUsd = currency.USDExchangeInverse;
  price->ProductId = product->ProductId;
  price->Quantity = GameCurrencyAmount;
  price->Currency = currency.Currency;
  price->HasDiscount = true;
  return price;
}

std::string CashOfferItemData::FormattedCost() const {
  const Ref<PaymentData> price = PD();
  return price ? price->FormattedPrice() : "";
}

bool CashOfferData::IsValid() const {
  const Ref<BeaconClient_Payments>& payments = BeaconClient::Payments();
  return payments && payments->IsInit() && !HasExpired();
}

std::string CashOfferData::GetRemainingTimeFormatted(const std::string& pattern) const {
  const int32_t seconds = ExpiresInSeconds();
  if (seconds <= 0) return "";
  return base::Strings::Format(pattern, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

void CashOfferData::AddItem(int32_t usdAmount, int32_t gameCurrencyAmount, double discount) {
  const Ref<CashOfferItemData> item = Make<CashOfferItemData>();
  item->UsdAmount = usdAmount;
  item->GameCurrencyAmount = gameCurrencyAmount;
  item->Discount = discount;
  Items->List.push_back(item);
}

int32_t CashOfferData::ExpiresInSeconds() const {
  return ToInt32((ExpirationDatetime().ms - core::Config::ServerTime().ms) / 1000.0);
}

}  // namespace beacon
