// How pets grow from level 1 to 30, and what they earn then.
#pragma once

#include <array>
#include <cstddef>

namespace larch {

struct Growth {
  static constexpr int HIGHEST_LEVEL = 30;
  static constexpr int FEEDINGS = 4;  // to leave a level
  // What one feeding takes, by level.
  static constexpr std::array<int, HIGHEST_LEVEL + 1> FOOD = {
      0,     5,     10,    20,    40,     80,     160,    320,    640,   1280,  1664,
      2163,  2812,  3656,  4753,  6178,   8032,   10441,  13574,  17646, 22940, 29822,
      38768, 50398, 65518, 85173, 110725, 143943, 187126, 243264, 512000};

  // Two thirds more a level up to the tenth, then a third.
  static constexpr double Revenue(double base, int level) {
    if (level <= 10) return base + base * 2 / 3 * (level - 1);
    return base + base * 2 / 3 * 9 + base / 3 * (level - 10);
  }
};

}  // namespace larch
