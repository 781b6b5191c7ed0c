// What a player's level means: the experience at which each begins, and how much a player of it may own.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace larch {

struct Levels {
  // Entry k is where level k begins; the last one is the end of all levels.
  static constexpr std::array<int32_t, 50> LEVEL_XP = {
      0,         0,         200,       500,       1400,      2900,      4900,      9900,      19900,
      34900,     59900,     94900,     144900,    244900,    394900,    694900,    1194900,   1944900,
      2944900,   4194900,   5694900,   7444900,   9444900,   11944900,  14944900,  18444900,  22444900,
      26944900,  31944900,  37444900,  43444900,  49944900,  56944900,  64444900,  72444900,  80944900,
      89944900,  99444900,  109444900, 119944900, 130944900, 142444900, 166944900, 179944900, 207444900,
      221944900, 237004900, 252444900, 268444900, 2016089205};
  // By player level; beyond the end the last entry counts.
  static constexpr std::array<int32_t, 46> FARMS_MAX_PER_LEVEL = {
      0, 1, 1,  2,  2,  3,  3,  4,  4,  4,  5,  5,  5,  6,  6,  6,  7,  7,  7,  8,  8,  8,  9,
      9, 9, 10, 10, 10, 11, 11, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12};
  static constexpr std::array<int32_t, 46> HABITATS_MAX_PER_LEVEL = {
      0,  1,  2,  3,  4,  5,  6,  7,  7,  8,  9,  10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21,
      22, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41, 42, 43, 45};

  static int GetMaxFarmsForLevel(int level) { return At(FARMS_MAX_PER_LEVEL, level); }
  static int GetMaxHabitatsForLevel(int level) { return At(HABITATS_MAX_PER_LEVEL, level); }
  // By category. Nothing reads these four: the limits that count stand in the buildings' records.
  static constexpr int GetMaxCrystals() { return 4; }
  static constexpr int GetMaxBreedings() { return 1; }
  static constexpr int GetMaxTemples() { return 1; }
  static constexpr int GetMaxSpecials() { return 1; }

 private:
  static int At(const std::array<int32_t, 46>& table, int level) {
    return table[std::clamp(level, 0, int(table.size()) - 1)];
  }
};

}  // namespace larch
