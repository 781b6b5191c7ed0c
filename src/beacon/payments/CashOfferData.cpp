#include "beacon/payments/CashOfferData.h"

#include "core/Config.h"

namespace beacon {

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
