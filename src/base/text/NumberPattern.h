// A number written by a pattern.
//
//   0 #        a digit; # leaves out zeros that say nothing        "0000" 7 → 0007, "0.##" 1.5 → 1.5
//   ,          between digits groups them, behind them divides by 1000        "#,##0" → 1,234
//   %          a hundred times the value        e+0  an exponent
//   a;b;c      for numbers above, below and equal to 0
//   \x 'text'  stand for themselves
//
// Or a letter and a precision: c money, d whole, e exponent, f fixed, g shortest, n grouped, p "%", x hex.
#pragma once

#include <string>
#include <string_view>

namespace base {

void FormatNumber(std::string& out, double value, std::string_view pattern);

// The digits of a whole number, filled with zeros in front; a minus doesn't count.
std::string Pad(double whole, int digits);

}  // namespace base
