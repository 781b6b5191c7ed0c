#include "larch/hud/HudList.h"

#include "larch/hud/HudItemRenderer.h"

namespace larch {

void HudList::Construct() {
  UIControl::Construct();
  SetSize(Scaled(100), Scaled(270));
}

void HudList::Initialize() {
  fList = Add(ui::TileList<HudItemRenderer>(6), {0, 30, 96});
  Refresh();
}

void HudList::AddItem(const Ref<HudItem>& item) {
  fItems.push_back(item);
  Refresh();
}
void HudList::RemoveItem(const std::string& iconUrl) {
  std::erase_if(fItems, [&](const Ref<HudItem>& item) { return item->IconUrl == iconUrl; });
  Refresh();
}

// As high as its items, so that it never scrolls.
void HudList::Refresh() {
  if (!fList) return;
  ui::Fill(*fList, fItems);
  fList->setHeight(Scaled(104 * double(fItems.size())));
}

}  // namespace larch
