#include "ui/Words.h"

#include "ui/layout/TiledLayout.h"

namespace ui {

Ref<Label> Text(const Ref<BitmapTextFormat>& format, const std::string& text) {
  const Ref<Label> label = Make<Label>(text);
  label->SetTF(format);
  label->SetWordWrap(true);
  label->setTouchable(false);
  return label;
}

void Show(bool isShown, std::initializer_list<Ref<DisplayObject>> parts) {
  for (const Ref<DisplayObject>& part : parts) part->setVisible(isShown);
}

Ref<List> TileList(const Factory& tile, double gap, const std::string& scrollBars) {
  const Ref<TiledRowsLayout> rows = Make<TiledRowsLayout>();
  rows->SetUseSquareTiles(false);
  rows->SetHorizontalAlign(Align::LEFT);
  rows->SetGap(SystemCore::Scaled(gap));
  const Ref<List> list = Make<List>();
  list->NamesList().Add("NO_INITIALIZER_LIST");
  list->SetLayout(rows);
  list->SetItemRendererType(tile);
  list->ScrollerProperties()->Set(&Scroller::SetScrollBarDisplayMode, scrollBars);
  return list;
}

}  // namespace ui
