#include "beacon/payments/MobilePaymentOptions.h"

#include <algorithm>

namespace beacon {

static std::string Text(const Var& bag, Literal name) {
  const Var value = Field(bag, name);
  return IsNull(value) ? "" : ToText(value);
}

MobilePaymentOptions MobilePaymentOptions::FromFacebook(const Var& answer) {
  MobilePaymentOptions options = {Text(answer, "user_currency"),
                                  Text(answer, "mobile_country"),
                                  Text(answer, "phone_number_last4"),
                                  Text(answer, "predicted_mobile_country"),
                                  {}};
  const Var points = Field(answer, "pricepoints");
  for (size_t i = 0; !IsNull(Item(points, i)); ++i) {
    const Var point = Item(points, i);
    options.Items.push_back({Text(point, "pricepoint_id"), LeadingReal(Text(point, "payer_amount")),
                             LeadingReal(Text(point, "payout_base_amount")), Text(point, "currency"),
                             Text(point, "country")});
  }
  return options;
}

std::vector<std::string> MobilePaymentOptions::AvailableCountries() const {
  std::vector<std::string> countries;
  for (const MobilePaymentItem& item : Items)
    if (std::find(countries.begin(), countries.end(), item.Country) == countries.end())
      countries.push_back(item.Country);
  return countries;
}

std::vector<MobilePaymentItem> MobilePaymentOptions::GetOptionsForCountry(const std::string& country) const {
  std::vector<MobilePaymentItem> found;
  for (const MobilePaymentItem& item : Items)
    if (item.Country == country) found.push_back(item);
  return found;
}

std::map<std::string, MobilePaymentItem> MobilePaymentOptions::MatchOptionsForCountry(
    const std::map<std::string, double>& wanted, const std::string& country, double maxDifference) const {
  std::map<std::string, MobilePaymentItem> matches;
  for (const auto& [name, amount] : wanted) {
    double best = maxDifference;
    for (const MobilePaymentItem& item : GetOptionsForCountry(country)) {
      double difference = item.PayoutBaseAmount - amount;
      if (difference < 0) difference *= -1.5;
      if (difference >= best) continue;
      best = difference;
      matches[name] = item;
    }
  }
  return matches;
}

}  // namespace beacon
