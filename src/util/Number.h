// Numbers as the game counts them: cut toward zero, wrapped at 32 bits, NaN for "not set".
#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace util {

// Toward zero, modulo 2^32; NaN and infinity give 0.
int32_t ToInt32(double value);
int64_t ToInt64(double value);  // toward zero; what doesn't fit gives 0
inline int32_t ToInt32(int64_t value) { return int32_t(uint32_t(uint64_t(value))); }

// Nearest, halves upward; std::round differs below zero.
inline double RoundHalfUp(double value) { return std::floor(value + 0.5); }

inline bool SameOrNaN(double a, double b) { return a == b || (std::isnan(a) && std::isnan(b)); }
inline double MinNaN(double a, double b) { return std::isnan(a) || std::isnan(b) ? NAN : std::fmin(a, b); }
inline double MaxNaN(double a, double b) { return std::isnan(a) || std::isnan(b) ? NAN : std::fmax(a, b); }

// The whole text but for blanks around it, when that is a decimal number.
std::optional<double> WholeReal(std::string_view text);

// Three ways to read a number from any text; none throws.
//                                               "12.7"  "12px"  "", "abc"
int32_t WholeNumber(std::string_view text);  //    12       0       0
int32_t LeadingInt(std::string_view text);   //    12      12       0
double LeadingReal(std::string_view text);   //  12.7      12       0

// The shortest digits that read back to the same value: "0.1", "1e+21", "NaN", "Infinity".
std::string NumberText(double value);

}  // namespace util
