#include "ui/Words.h"

#include "platform/Runtime.h"
#include "ui/layout/TiledLayout.h"

namespace ui {

namespace {
struct Seconds : Object, platform::Animatable {
  explicit Seconds(std::function<void()> s) : step(std::move(s)) {}
  void advanceTime(double seconds) override {
    if ((elapsed += seconds) < 1) return;
    elapsed = 0;
    step();
  }
  const std::function<void()> step;
  double elapsed = 1;
};

struct Ticking : Subscription {
  void Drop() override { seconds = nullptr; }
  Ref<Seconds> seconds;  // the clock alone doesn't hold it
};
}  // namespace

Connection EachSecond(std::function<void()> step) {
  const auto ticking = std::make_shared<Ticking>();
  ticking->seconds = Make<Seconds>(std::move(step));
  platform::Runtime::Current().frames().add(ticking->seconds);
  return Connection(ticking);
}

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
