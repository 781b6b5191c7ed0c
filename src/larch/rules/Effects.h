// What the favourite pet could wear in its garden. They are not for sale yet.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct Effects {
  static constexpr int EFFECT_NONE = 1, EFFECT_1 = 2, EFFECT_2 = 3, EFFECT_3 = 4, EFFECT_4 = 5, EFFECT_5 = 6;
  static const std::vector<Effects>& EffectsList();

  int Id;
  std::string Name;
  int Cost;  // coins
  std::string IconUrl() const;
};

}  // namespace larch
