// Frames of the atlas "ui" by name, as LarchTheme::ICON_PADLOCK, for DynamicSprite::Get("ui", …).
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct Icons {
  // Resources.
  static constexpr Literal ICON_XP_16x16 = "icon-xp-16x16", ICON_XP_24x24 = "icon-xp-24x24",
                           ICON_XP_32x32 = "icon-xp-32x32", ICON_XP_40x40 = "icon-xp-40x40",
                           ICON_XP_48x48 = "icon-xp-48x48", ICON_XP_90x90 = "icon-xp-90x90",
                           ICON_XP_FRIENDS = "icon-xp-friends", ICON_COIN_16x16 = "icon-coin-16x16",
                           ICON_COIN_24x24 = "icon-coin-24x24", ICON_COIN_32x32 = "icon-coin-32x32",
                           ICON_COIN_40x40 = "icon-coin-40x40", ICON_COIN_48x48 = "icon-coin-48x48",
                           ICON_FOOD_16x16 = "icon-food-16x16", ICON_FOOD_24x24 = "icon-food-24x24",
                           ICON_FOOD_32x32 = "icon-food-32x32", ICON_FOOD_40x40 = "icon-food-40x40",
                           ICON_FOOD_48x48 = "icon-food-48x48", ICON_GEM_16x16 = "icon-gem-16x16",
                           ICON_GEM_24x24 = "icon-gem-24x24", ICON_GEM_32x32 = "icon-gem-32x32",
                           ICON_GEM_40x40 = "icon-gem-40x40", ICON_GEM_48x48 = "icon-gem-48x48",
                           ICON_CRYSTAL_16x16 = "icon-crystal-16x16",
                           ICON_CRYSTAL_24x24 = "icon-crystal-24x24",
                           ICON_CRYSTAL_32x32 = "icon-crystal-32x32",
                           ICON_CRYSTAL_40x40 = "icon-crystal-40x40",
                           ICON_CRYSTAL_48x48 = "icon-crystal-48x48", ICON_PLUS_18x18 = "icon-plus-18x18",
                           ICON_PLUS_24x24 = "icon-plus-24x24", ICON_CORAL_PET_40x40 = "icon-coral pet-40x40";
  // What can be done.
  static constexpr Literal ICON_ACTION_BREED_48x48 = "icon-action-breed-48x48",
                           ICON_ACTION_CLEAR_48x48 = "icon-action-clear-48x48",
                           ICON_ACTION_GET_HELP_48x48 = "icon-action-get-help-48x48",
                           ICON_ACTION_PET_MARKET_48x48 = "icon-action-pet-market-48x48",
                           ICON_ACTION_SPEED_UP_48x48 = "icon-action-speed-up-48x48",
                           ICON_ACTION_TAKE_PICTURE_48x48 = "icon-action-take-picture-48x48",
                           ICON_ACTION_UPGRADE_48x48 = "icon-action-upgrade-48x48",
                           ICON_ACTION_BUILD_AGAIN_48x48 = "icon-action-build-again-48x48",
                           ICON_ACTION_RACE_48x48 = "icon-action-race-48x48",
                           ICON_ACTION_RACE_TUTORIAL_48x48 = "icon-action-race-tutorial-48x48",
                           ICON_ACTION_SKILLS_48x48 = "icon-action-skills-48x48",
                           ICON_ACTION_PET_CHRONICLES_48x48 = "icon-action-pet-chronicles-48x48",
                           ICON_ACTION_PET_COLLECTIONS_48x48 = "icon-action-pet-collections-48x48",
                           ICON_ACTION_ADD_EFFECT_48x48 = "icon-action-add-effect-48x48",
                           ICON_ACTION_FAVORITE_PET_48x48 = "icon-action-favorite-pet-48x48",
                           ICON_ACTION_BREED_AGAIN_48x48 = "icon-action-breed-again-48x48",
                           ICON_ACTION_BACK_TO_MAP_48x48 = "icon-action-back-to-map-48x48",
                           ICON_ACTION_LEGENDARY_48x48 = "icon-action-legendary-48x48",
                           ICON_ACTION_SELL_48x48 = "icon-action-sell-48x48",
                           ICON_ACTION_TO_STORAGE_48x48 = "icon-action-to-storage-48x48",
                           ICON_ACTION_MARKET_48x48 = "icon-action-market-48x48",
                           ICON_ACTION_STORAGE_48x48 = "icon-action-storage-48x48",
                           ICON_ACTION_NO_48x48 = "icon-action-no-48x48",
                           ICON_ACTION_YES_48x48 = "icon-action-yes-48x48",
                           ICON_ACTION_BLOCK_48x48 = "icon-action-block-48x48",
                           ICON_ACTION_OPTIONS_48x48 = "icon-action-options-48x48",
                           ICON_ACTION_BACK_HOME_48x48 = "icon-action-back-home",
                           ICON_ACTION_GOALS_48x48 = "icon-action-goals",
                           ICON_ACTION_INFO_48x48 = "icon-action-info",
                           ICON_FOOTER_BREED_IDLE_ACTION = "icon-breed-idle-action",
                           ICON_FOOTER_BREED_READY_ACTION = "icon-breed-ready-action",
                           ICON_FOOTER_HATCH_ACTION = "icon-hatch-action";
  // Above buildings.
  static constexpr Literal INDICATOR_COIN = "indicator-coin", INDICATOR_FOOD = "indicator-food",
                           INDICATOR_FRIENDS = "indicator-friends", INDICATOR_PLACE = "indicator-place",
                           INDICATOR_XP = "indicator-xp", INDICATOR_NURSERY = "indicator-nursery",
                           INDICATOR_PET_MARKET = "indicator-pet-market", INDICATOR_GEM = "indicator-gem",
                           INDICATOR_HELP_ENERGY = "indicator-help-energy",
                           INDICATOR_LEGENDARY = "indicator-legendary",
                           INDICATOR_BREED = "indicator-breeding";
  // Pieces of the header, the footer and the bar of actions.
  static constexpr Literal HEADER_IMAGE_BG = "header-bg", FOOTER_IMAGE_LEFT_BG = "footer-left-bg",
                           FOOTER_IMAGE_MID_BG = "footer-mid-bg", FOOTER_IMAGE_RIGHT_BG = "footer-right-bg",
                           FOOTER_ACTION_IMAGE_LEFT_BG = "action-bar-left",
                           FOOTER_ACTION_IMAGE_MID_BG = "action-bar-mid",
                           FOOTER_ACTION_IMAGE_RIGHT_BG = "action-bar-right";
  // Others.
  static constexpr Literal BREED_RESULTS_FRAME = "breed-results-frame",
                           LEVEL_CIRCLE_SKIN = "level-circle-skin",
                           TILE_BUILDING_SKIN_BG = "tile-building-skin-bg",
                           ICON_TROPHY_BUTTON = "icon-trophy-button", ICON_MESSAGES_ISO = "icon-messages-iso",
                           ICON_QUESTION_MARK_64x64 = "icon-question-mark-64x64",
                           ICON_CLOSE_BIG = "icon-close-big", ICON_CLOSE_BIG_HOVER = "icon-close-big-hover",
                           ICON_STORAGE_BUTTON = "icon-storage-button",
                           ICON_COLLECTION_BUTTON = "icon-collection-button",
                           ICON_TIME_16x16 = "icon-time-16x16",
                           ICON_QUEST_COMPLETE_TICK = "icon-quest-complete-tick",
                           ICON_TICK_GREEN_SMALL = "icon-tick-green-small",
                           ICON_TICK_GREEN_VERY_SMALL = "icon-tick-green-very-small",
                           ICON_SPEED_UP_64x64 = "icon-speed-up-64x64", ICON_LEAF_EMPTY = "icon-leaf-empty",
                           ICON_LEAF_FILLED = "icon-leaf-filled", ICON_LEAF_SMALL = "icon-leaf-small",
                           ICON_HOME = "icon-home", ICON_THUNDER = "icon-thunder", ICON_NEW = "icon-new",
                           ICON_1STARS_SMALL = "icon-1stars-small", ICON_FB = "icon-fb",
                           ICON_PADLOCK = "icon-padlock", ICON_SETTINGS = "icon-settings",
                           ICON_SOUND_ON = "icon-sound-on", ICON_SOUND_OFF = "icon-sound-off",
                           ICON_MUSIC_ON = "icon-music-on", ICON_MUSIC_OFF = "icon-music-off",
                           ICON_FULLSCREEN = "icon-fullscreen", ICON_MINIMIZE = "icon-minimize",
                           ICON_ZOOM_IN = "icon-zoom-in", ICON_ZOOM_OUT = "icon-zoom-out",
                           ICON_ROTATE_LEFT = "icon-rotate-left", ICON_ROTATE_RIGHT = "icon-rotate-right",
                           ICON_ARROW_LEFT_UP_12X16 = "icon-arrow-left-up-12x16",
                           ICON_ARROW_LEFT_HOVER_12X16 = "icon-arrow-left-hover-12x16",
                           ICON_ARROW_RIGHT_UP_12X16 = "icon-arrow-right-up-12x16",
                           ICON_ARROW_RIGHT_HOVER_12X16 = "icon-arrow-right-hover-12x16",
                           ICON_STITCHES_TILE = "icon-stiches";
};

}  // namespace larch
