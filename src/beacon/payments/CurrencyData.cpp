#include "beacon/payments/CurrencyData.h"

namespace beacon {

CurrencyData CurrencyData::FromFacebook(const Var& answer) {
  return {ToText(Field(answer, "user_currency")), ToNumber(Field(answer, "currency_exchange_inverse")),
          ToNumber(Field(answer, "currency_offset")), ToNumber(Field(answer, "usd_exchange")),
          ToNumber(Field(answer, "usd_exchange_inverse"))};
}

std::string CurrencyData::SymbolOf(const std::string& currency) {
  constexpr Literal kSymbols[][2] = {{"usd", "$"}, {"eur", "€"}, {"gbp", "£"}, {"jpy", "¥"}};
  std::string code = currency;
  for (char& letter : code) letter = char(std::tolower(uint8_t(letter)));
  for (const auto& [known, symbol] : kSymbols)
    if (code == known) return symbol;
  return currency;
}

}  // namespace beacon
