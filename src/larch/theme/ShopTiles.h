// How large a shop's tiles are and how they stand in a list: two rows in a page, one that is pushed aside on
// a device. Lists of the styles LIST_DEFAULT_INITIALIZER_6_TILES and …_8_TILES are arranged so; the screen
// says which tile they show.
#pragma once

#include "ui/list/List.h"

namespace larch {

using namespace util;

struct ShopTiles {
  int width, height, padding, gap;  // in units of the stage
  static ShopTiles Here();

  Ref<ui::ILayout> OneRow() const;
  Ref<ui::ILayout> TwoRows() const;
  void Size(ui::List& list, int columns, int rows) const;
};

}  // namespace larch
