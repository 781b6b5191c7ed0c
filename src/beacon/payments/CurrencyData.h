// The currency in which the player likes to pay, and what it is worth.
#pragma once

#include "util/util.h"

namespace beacon {

using namespace util;

struct CurrencyData {
  std::string Currency = "USD";                              // or a network's own: "OKs", "VKs", "Kreds"
  double CurrencyExchangeInverse = 1, CurrencyOffset = NAN;  // as the network tells them
  double USDExchange = 1;                                    // US dollars for a unit
  double USDExchangeInverse = 1;                             // units for a US dollar

  static CurrencyData FromFacebook(const Var& answer);

  static std::string SymbolOf(const std::string& currency);  // "$" …, or the currency itself
  std::string Symbol() const { return SymbolOf(Currency); }
};

}  // namespace beacon
