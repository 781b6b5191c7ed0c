// The names by which a screen asks for a look, as LarchTheme::BUTTON_GREEN.
//
//   Make<Button>(Lang("feed-lb"), LarchTheme::BUTTON_ROUNDED_46x46_GREEN)
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

struct StyleNames {
  // Buttons. A button without a name looks like a green tab.
  static constexpr Literal BUTTON_NO_INITIALIZER = "button_no_initializer";  // shows its icon and label alone
  static constexpr Literal BUTTON_DEFAULT = "button_default", BUTTON_GREEN = "button_green",
                           BUTTON_PINK = "button_pink", BUTTON_ADD_BOOSTER = "button_add_booster",
                           BUTTON_HEADER = "button-header", BUTTON_TILE = "button_tile",
                           BUTTON_GEMS_OFFER = "button_gems_offer", BUTTON_FEED_SCREEN = "button_feed_screen";
  static constexpr Literal BUTTON_HEADER_COIN = "button_header_coin",
                           BUTTON_HEADER_CASH = "button_header_cash",
                           BUTTON_HEADER_FOOD = "button_header_food",
                           BUTTON_HEADER_CRYSTAL = "button_header_crystal",
                           BUTTON_FOOTER_BUILD = "button_footer_build",
                           BUTTON_FOOTER_UNITS = "button_footer_units",
                           BUTTON_FOOTER_STORAGE = "button_footer_storage",
                           BUTTON_FOOTER_COLLECTION = "button_footer_collection";
  static constexpr Literal BUTTON_ROUNDED_GREEN = "button_rounded_green",
                           BUTTON_ROUNDED_22x22_PINK = "button_rounded_22x22_pink",
                           BUTTON_ROUNDED_22x22_BLUE = "button_rounded_22x22_blue",
                           BUTTON_ROUNDED_22x22_GREEN = "button_rounded_22x22_green",
                           BUTTON_ROUNDED_32x32_BLUE = "button_rounded_32x32_blue",
                           BUTTON_ROUNDED_32x32_GREEN = "button_rounded_32x32_green",
                           BUTTON_ROUNDED_32x32_PINK = "button_rounded_32x32_pink",
                           BUTTON_ROUNDED_46x46_BLUE = "button_rounded_46x46_blue",
                           BUTTON_ROUNDED_46x46_GREEN = "button_rounded_46x46_green",
                           BUTTON_ROUNDED_46x46_PINK = "button_rounded_46x46_pink",
                           BUTTON_ROUNDED_54x54_BLUE = "button_rounded_54x54_blue",
                           BUTTON_ROUNDED_54x54_GREEN = "button_rounded_54x54_green",
                           BUTTON_ROUNDED_54x54_PINK = "button_rounded_54x54_pink";
  static constexpr Literal BUTTON_MAP_DISABLED = "button_map_disabled", BUTTON_MAP_BLUE = "button_map_blue",
                           BUTTON_MAP_BORDEAUX = "button_map_bordaux", BUTTON_MAP_GREEN = "button_map_green",
                           BUTTON_MAP_LIGHTBLUE = "button_map_lightblue",
                           BUTTON_MAP_ORANGE = "button_map_orange", BUTTON_MAP_PURPLE = "button_map_purple",
                           BUTTON_MAP_STAR = "button_map_star",
                           BUTTON_MAP_STAR_DISABLED = "button_map_star_disabled";
  static constexpr Literal BUTTON_ARROW_NEXT_PINK = "button_ARROW_NEXT_Pink",
                           BUTTON_ARROW_PREVIOUS_PINK = "button_ARROW_PREVIOUS_Pink", TAB_PINK = "tab_pink";

  // Check boxes: the round switch of the options; BUTTON_DEFAULT serves them, too.
  static constexpr Literal BUTTON_OPTION = "button_option";

  static constexpr Literal PBAR_ROUNDED_GREEN = "pbar_rounded_green",
                           PBAR_ROUNDED_GREEN_BIG = "pbar_rounded_green_big", PBAR_HEADER = "pbar_header";
  static constexpr Literal LIST_DEFAULT_INITIALIZER_6_TILES = "list-default-initializer-6-tiles",
                           LIST_DEFAULT_INITIALIZER_8_TILES = "list-default-initializer-8-tiles",
                           NO_INITIALIZER_LIST = "NO_INITIALIZER_LIST";  // as its maker has set it up
  static constexpr Literal CALLOUT_BLUE = "callout_blue";                // others are invisible
};

}  // namespace larch
