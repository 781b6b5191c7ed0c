// The tabs of the markets, each with its goods.
#pragma once

#include "larch/market/MarketItem.h"

namespace larch {

struct MarketTab : Object {
  using Items = std::vector<Ref<MarketItem>>;
  int Id = 0;  // of a category or an element
  std::string Caption, Icon;
  std::string Hint;              // for the mouse, where the tab says too little
  std::function<Items()> Goods;  // as they are now

  using Tabs = std::vector<Ref<MarketTab>>;
  static Tabs OfBuildings();
  static Tabs OfPets();
  static Tabs OfStorage();
  // On a device, where each group of categories has a market of its own.
  static Tabs OfGroup(int category);
};

}  // namespace larch
