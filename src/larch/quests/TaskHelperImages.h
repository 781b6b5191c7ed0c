// Small pictures that explain quests, side by side: a button, an arrow, a building. Those with words or signs
// of a language exist in each.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct TaskHelperImages {
  static constexpr int ARROW = 2, BUILDING_CATEGORY_BREEDING = 3, UI_BUILD_BUTTON = 4,
                       UI_BUILD_COLLECT_BUTTON = 6, BUILDING_CATEGORY_CRYSTAL = 7,
                       BUILDING_CATEGORY_BAKERY = 9, UI_BUILD_FEED_BUTTON = 10, UI_PET_FEED_BUTTON = 11,
                       UI_PETS_BUTTON = 12, BUILDING_CATEGORY_HABITAT = 13, UI_BUILD_PET_HATCH_BUTTON = 14,
                       BUILDING_CATEGORY_SPECIALS = 21, NURSERY_BAKE_FOOD_TILE = 44, BREED_PLUS_ICON = 47,
                       NURSERY_CLEAR_BUILD_TILE = 70, UI_BUILD_BAKE_FOOD_BUTTON = 71, EXPAND_BUTTON = 72,
                       EXPAND_AREA = 73;

  static std::string GetUrl(int id);
  static int GetBuildingCategoryHelperImage(int buildingCategoryId);  // 0, and a warning, for none
};

}  // namespace larch
