#include "tests/scenes/plain/PlainTheme.h"
#include "ui/list/DefaultListItemRenderer.h"
#include "ui/list/List.h"
#include "ui/scroll/ScrollBar.h"

using namespace ui;

static Ref<NineSliceImage> Skin(uint32_t rgb, int radius = 6) {
  return Make<NineSliceImage>(PlainTheme::Panel(rgb, radius));
}

void PlainTheme::StyleLists() {
  SetInitializerForClass<List>([](List& list) { list.SetBackgroundSkin(Skin(0x2B5C46)); });
  SetInitializerForClass<List>([](List&) {}, "NO_INITIALIZER_LIST");
  SetInitializerForClass<DefaultListItemRenderer>([](DefaultListItemRenderer& row) {
    row.SetSkin(Look::DEFAULT, Skin(0x3E7F63, 4));
    row.SetSkin(Look::HOVER, Skin(0x4F9A79, 4));
    row.SetSkin(Look::DISABLED, Skin(0x6F857B, 4));
    row.SetSkin(Look::DEFAULT_SELECTED, Skin(0xC9821A, 4));
    row.SetPaddings(7, 10, 7, 10);
    row.SetHorizontalAlign(Align::LEFT);
  });
  SetInitializerForClass<Scroller>([](Scroller& scroller) {
    scroller.SetScrollBarFactory([](Axis axis) { return Make<ScrollBar>(axis); });
  });
  for (const char* part : {"minimum-track", "maximum-track", "thumb", "decrement-button", "increment-button"})
    SetInitializerForClass<Button>([](Button&) {}, std::string("warren-scroll-bar-") + part);
  SetInitializerForClass<ScrollBar>([](ScrollBar& bar) {
    const auto look = [](const Ref<PropertyBag>& part, uint32_t rgb, uint32_t disabled) {
      part->Set(&Button::SetSkin, Look::DEFAULT, Skin(rgb, 4));
      part->Set(&Button::SetSkin, Look::DOWN, Skin(0xFFFFFF, 4));
      part->Set(&Button::SetSkin, Look::DISABLED, Skin(disabled, 4));
      part->Set(&Button::SetMinWidth, 14);
      part->Set(&Button::SetMinHeight, 14);
    };
    look(bar.MinimumTrackProperties(), 0x244D3B, 0x244D3B);
    look(bar.ThumbProperties(), 0xFFC145, 0x777777);
    look(bar.DecrementButtonProperties(), 0x7BD389, 0x777777);
    look(bar.IncrementButtonProperties(), 0x7BD389, 0x777777);
  });
}
