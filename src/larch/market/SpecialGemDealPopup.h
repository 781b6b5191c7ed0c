// Two packs with more gems than usual, for real money and for a short time.
#pragma once

#include "beacon/payments/CashOfferData.h"
#include "larch/market/OnlineScreen.h"

namespace larch {

class SpecialGemDealPopup : public OnlineScreen {
 public:
  explicit SpecialGemDealPopup(Ref<beacon::CashOfferData> offer) : fOffer(std::move(offer)) {}

 protected:
  void Initialize() override;

 private:
  void AddPack(int index, double x);
  void Buy(int index);

  const Ref<beacon::CashOfferData> fOffer;
};

}  // namespace larch
