#include "ui/Words.h"

#include "platform/Runtime.h"
#include "ui/layout/TiledLayout.h"

namespace ui {

namespace {
struct Seconds : Object, platform::Animatable {
  Seconds(std::function<void()> s, double p) : step(std::move(s)), period(p) {}
  void advanceTime(double seconds) override {
    if ((elapsed += seconds) < period) return;
    elapsed = 0;
    step();
  }
  const std::function<void()> step;
  const double period;
  double elapsed = 1;
};

struct Ticking : Subscription {
  void Drop() override { seconds = nullptr; }
  Ref<Seconds> seconds;  // the clock alone doesn't hold it
};
}  // namespace

static Connection Each(double period, std::function<void()> step) {
  const auto ticking = std::make_shared<Ticking>();
  ticking->seconds = Make<Seconds>(std::move(step), period);
  platform::Runtime::Current().frames().add(ticking->seconds);
  return Connection(ticking);
}
Connection EachSecond(std::function<void()> step) { return Each(1, std::move(step)); }
Connection EachFrame(std::function<void()> step) { return Each(0, std::move(step)); }

Ref<Label> Text(const Ref<BitmapTextFormat>& format, const std::string& text) {
  const Ref<Label> label = Make<Label>(text);
  label->SetTF(format);
  label->SetWordWrap(true);
  label->SetIsFitting(true);
  label->setTouchable(false);
  return label;
}

void Show(bool isShown, std::initializer_list<Ref<DisplayObject>> parts) {
  for (const Ref<DisplayObject>& part : parts) part->setVisible(isShown);
}

template <class Tiles>
static Ref<ILayout> FromTheLeft(double gap) {
  const Ref<Tiles> tiles = Make<Tiles>();
  tiles->SetUseSquareTiles(false);
  tiles->SetHorizontalAlign(Align::LEFT);
  tiles->SetGap(SystemCore::Scaled(gap));
  return tiles;
}

Ref<List> TileList(const Factory& tile, double gap, const std::string& scrollBars, Axis scrolling) {
  const Ref<List> list = Make<List>();
  list->NamesList().Add("NO_INITIALIZER_LIST");
  list->SetLayout(scrolling == Axis::VERTICAL ? FromTheLeft<TiledRowsLayout>(gap)
                                              : FromTheLeft<TiledColumnsLayout>(gap));
  list->SetItemRendererType(tile);
  list->ScrollerProperties()->Set(&Scroller::SetScrollBarDisplayMode, scrollBars);
  return list;
}

}  // namespace ui
