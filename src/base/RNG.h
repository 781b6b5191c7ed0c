// Chance. All of it comes from the player's own generator, which tests and scripts may seed.
#pragma once

#include "platform/Runtime.h"

namespace base {

using namespace util;

// The elements in random order, each order as likely as any other.
template <class T>
std::vector<T> Shuffle(std::vector<T> items) {
  for (size_t left = items.size(); left > 1; --left)
    std::swap(items[left - 1], items[size_t(platform::Runtime::Current().random() * double(left))]);
  return items;
}

class RNG {
 public:
  static double GetRandomNumber(double min, double max) {
    return min + platform::Runtime::Current().random() * (max - min);
  }
  // From min to max - 1; the fraction is cut toward zero.
  static int32_t GetRandomInt(int32_t min, int32_t max) { return ToInt32(GetRandomNumber(min, max)); }

  // So many different ones of the numbers from min to max - 1.
  static std::vector<int32_t> GetUniqueSequenceInt(int32_t min, int32_t max, int count);
};

// NaN stays NaN; where the bounds contradict each other the upper one holds.
inline double Constrain(double value, double min, double max) { return MinNaN(MaxNaN(value, min), max); }

// "6C5A…-….", 36 characters, never the same twice.
struct GUID {
  static std::string Create();
};

}  // namespace base
