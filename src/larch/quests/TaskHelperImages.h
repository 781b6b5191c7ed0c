// Small pictures that explain quests, side by side: a button, an arrow, a building. Those with words or signs
// of a language exist in each.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct TaskHelperImages {
  static constexpr int NURSERY_ADD_PET_TILE = 1, ARROW = 2, BUILDING_CATEGORY_BREEDING = 3,
                       UI_BUILD_BUTTON = 4, UI_PET_CHOOSE_BUTTON = 5, UI_BUILD_COLLECT_BUTTON = 6,
                       BUILDING_CATEGORY_CRYSTAL = 7, OBJECTIVE_EXPAND = 8, BUILDING_CATEGORY_BAKERY = 9,
                       UI_BUILD_FEED_BUTTON = 10, UI_PET_FEED_BUTTON = 11, UI_PETS_BUTTON = 12,
                       BUILDING_CATEGORY_HABITAT = 13, UI_BUILD_PET_HATCH_BUTTON = 14,
                       OBJECTIVE_HIRE_FRIENDS = 15, UI_BUILD_MOVE_BUTTON = 16, UI_CONFIRMATION_OK_BUTTON = 17,
                       UI_PET_PLACE_BUTTON = 18, UI_BUILD_REMOVE_BUTTON = 19, UI_BUILD_ROTATE_BUTTON = 20,
                       BUILDING_CATEGORY_SPECIALS = 21, UI_BUILD_SPEED_UP_BUTTON = 22,
                       UI_BUILD_UPGRADE_BUTTON = 23, UI_FRIENDS_VISIT_BUTTON = 24, OBJECTIVE_GET_PET = 25,
                       OBJECTIVE_BREED = 26, OBJECTIVE_GROW_FOOD = 27, OBJECTIVE_PLACE_PET = 28,
                       OBJECTIVE_RENAME_PET = 29, OBJECTIVE_REMOVE_BUILDING = 30, OBJECTIVE_CLEAR_AREA = 31,
                       OBJECTIVE_SPEED_UP_BREEDING = 32, OBJECTIVE_SPEED_UP_HATCHING = 33,
                       OBJECTIVE_SPEED_CLEARING_OBJECT = 34, OBJECTIVE_SPEED_UP_GROWING_FOOD = 35,
                       OBJECTIVE_VISIT_FRIEND = 36, OBJECTIVE_PLACE_OBJECTS = 37,
                       OBJECTIVE_COLLECT_BUILDING = 38, OBJECTIVE_BUILD_BUILDING = 39,
                       OBJECTIVE_EXPAND_AREA = 40, OBJECTIVE_HIRE_FRIENDS_GET_HELP = 41,
                       OBJECTIVE_WIN_TOURNAMENT = 42, OBJECTIVE_WIN_LEAGUE = 43, NURSERY_BAKE_FOOD_TILE = 44,
                       OBJECTIVE_COLLECT_FOOD_FARM = 45, UI_TEMPLES_TAB_BUTTON = 46, BREED_PLUS_ICON = 47,
                       UI_YES_BUTTON = 48, UI_SELL_BUTTON = 49, UI_DECOR_TAB_BUTTON = 52,
                       PET_SLOT_IMAGE_TILE = 54, NURSERY_PET_HATCH_TILE = 55, NURSERY_GROW_FOOD_TILE = 56,
                       PET_SELECT_FOOD_IMAGE_TILE = 57, PET_RENAME_EDIT_IMAGE = 58,
                       PET_RENAME_SAVE_IMAGE = 59, BUILD_FARM_REMOVE_IMAGE = 60, OBJECTIVE_CLEAR_ICON = 61,
                       TREE_ROCK_XP_IMAGE = 62, BUILD_MUSHROOM_SLOT_TILE = 65, THREE_PETS_IMAGE = 68,
                       NURSERY_CLEAR_BUILD_TILE = 70, UI_BUILD_BAKE_FOOD_BUTTON = 71, EXPAND_BUTTON = 72,
                       EXPAND_AREA = 73, RACE_MAP = 75, UI_RACE_BUTTON = 76;

  static std::string GetUrl(int id);
  static int GetBuildingCategoryHelperImage(int buildingCategoryId);  // 0, and a warning, for none
};

}  // namespace larch
