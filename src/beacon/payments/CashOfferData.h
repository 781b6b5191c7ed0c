// A time-limited offer of two packages of the premium currency, with more in them than usual.
#pragma once

#include "beacon/payments/PaymentData.h"

namespace beacon {

using namespace util;

struct CashOfferItemData : base::Record<CashOfferItemData> {
  using Record::Record;
  int32_t GameCurrencyAmount = 0;  // with the bonus
  int32_t UsdAmount = 0;           // cents
  double Discount = 0;             // the bonus: 0.35 is 35 %

  int32_t LocalCurrencyAmount() const;
  Ref<PaymentData> PD() const;        // null while it isn't known what is sold, and for how much
  std::string FormattedCost() const;  // "$4.99", or "" until then

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Int(GameCurrencyAmount);
    io.Int(UsdAmount);
    io.Double(Discount);
  }
};

struct CashOfferItems : base::Record<CashOfferItems> {
  using Record::Record;
  std::vector<Ref<CashOfferItemData>> List;

  template <class IO>
  void Fields(IO& io) {
    io.Count(List, 8);
    for (Ref<CashOfferItemData>& item : List) io.Inner(item);
  }
};

struct CashOfferData : base::Record<CashOfferData> {
  using Record::Record;
  static constexpr int NO_DISCOUNT = -1, EXTERNAL = 99;  // 99: the game's own, not from the table

  Date StartedDatetime;  // all on the servers' clock
  int32_t ValidForSeconds = 0;
  std::optional<Bytes> Data;
  Ref<CashOfferItems> Items = Make<CashOfferItems>();
  std::optional<Date> NextOfferNotBefore;
  int32_t OfferDiscountIndex = NO_DISCOUNT;  // of the bonuses, which grow from offer to offer

  const std::vector<Ref<CashOfferItemData>>& OfferItems() const { return Items->List; }
  void AddItem(int32_t usdAmount, int32_t gameCurrencyAmount, double discount);

  Date ExpirationDatetime() const { return {StartedDatetime.ms + int64_t(ValidForSeconds) * 1000}; }
  int32_t ExpiresInSeconds() const;
  bool HasExpired() const { return ExpiresInSeconds() < 0; }
  bool IsValid() const;  // it can be bought now
  // "{0:00}:{1:00}:{2:00}": hours, minutes and seconds; "" when there are none left.
  std::string GetRemainingTimeFormatted(const std::string& pattern) const;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Date(StartedDatetime);
    io.Int(ValidForSeconds);
    io.ByteArray(Data);
    io.Inner(Items);
    io.Date(NextOfferNotBefore);
    io.Int(OfferDiscountIndex);
  }
};

}  // namespace beacon
