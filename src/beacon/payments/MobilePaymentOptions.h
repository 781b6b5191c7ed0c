// What a network lets players pay by their phone bill: fixed sums, different in each country.
#pragma once

#include "util/util.h"

namespace beacon {

using namespace util;

struct MobilePaymentItem {
  std::string Id;
  double PayerAmount = 0, PayoutBaseAmount = 0;  // what the player pays and what arrives
  std::string Currency, Country;
};

struct MobilePaymentOptions {
  std::string UserCurrency, MobileCountry, PhoneNumberLast4, PredictedMobileCountry;
  std::vector<MobilePaymentItem> Items;

  static MobilePaymentOptions FromFacebook(const Var& answer);

  std::vector<std::string> AvailableCountries() const;
  std::vector<MobilePaymentItem> GetOptionsForCountry(const std::string& country) const;
  // The nearest sum for each wanted one, by name; rather a little more than less. Those that are further off
  // than this are left out.
  std::map<std::string, MobilePaymentItem> MatchOptionsForCountry(const std::map<std::string, double>& wanted,
                                                                  const std::string& country,
                                                                  double maxDifference) const;
};

}  // namespace beacon
