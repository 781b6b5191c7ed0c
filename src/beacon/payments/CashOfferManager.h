// Offers the player a good deal for a while, and after some days the next one. The offer is kept with the
// player's world, so it goes on wherever they play.
#pragma once

#include "anvil/AnvilObject.h"
#include "base/IInitializable.h"
#include "beacon/data/Records.h"
#include "beacon/payments/CashOfferData.h"
#include "beacon/payments/CashOfferLogic.h"

namespace beacon {

// How offers are made; what is left out is as usual.
struct CashOfferTerms {
  struct Bonus {
    double first, second;  // of the two packages
  };
  std::string RewardProductName;  // what is sold
  std::function<CashOfferLogic::Choice(const CashOfferLogic::Spending& everywhere,
                                       const CashOfferLogic::Spending& here, int discounts, int previous)>
      Logic = CashOfferLogic::Generate;
  std::vector<Bonus> Bonuses = {{0.2, 0.35}, {0.25, 0.4}, {0.35, 0.6}, {0.5, 0.7}, {0.6, 0.85}};
  std::vector<int32_t> Durations = {900, 1800, 3600, 10800, 21600};  // seconds, one of them
};

// Ready when it is known what the player has and what they have paid so far.
class CashOfferManager : public Single<CashOfferManager>, public base::IInitializable {
 public:
  static constexpr int32_t OFFER_GENERATION_COOLDOWN = 259200, PURCHASE_COOLDOWN = 86400;  // seconds

  // How much of the currency one usually gets for so many US cents.
  using AmountFor = std::function<int32_t(int32_t cents)>;
  CashOfferManager(int storeObjectId, AmountFor amountFor, CashOfferTerms terms = {})
      : fObjectId(storeObjectId), fAmountFor(std::move(amountFor)), fTerms(std::move(terms)) {}
  void Construct() override;

  const Ref<CashOfferData>& ActiveOffer() const { return fOffer; }  // also when it has expired; null for none
  bool HasOffer() const { return fHasOffer; }                       // there was one in this run
  Signal<> OnOffer, OnOfferExpired;
  const std::string& RewardProductName() const { return fTerms.RewardProductName; }

  void SetExternal(const Ref<CashOfferData>& offer);  // one of the game's own
  void IncreaseCooldown(int32_t seconds, bool endsOffer = false);

 private:
  void Begin();
  template <class T>
  void TakeVariables(const std::vector<Ref<T>>& variables, CashOfferLogic::Spending& spending);
  void ReadStored();
  void Arrive();
  void Check();
  void Generate();
  void Announce();
  void Store();

  const int fObjectId;
  const AmountFor fAmountFor;
  const CashOfferTerms fTerms;
  Ref<anvil::AnvilByteArray> fStored;
  int fMissing = 3;  // the stored offer, and what was paid in all games and in this one
  CashOfferLogic::Spending fEverywhere, fHere;
  Ref<CashOfferData> fOffer;
  bool fHasOffer = false;
  uint32_t fExpiry = 0;
};

}  // namespace beacon
