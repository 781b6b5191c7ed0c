// A list of 10,000 rows scrolls at the cost of one of 100, and at a steady speed it allocates nothing.
#include "bench/Allocations.h"
#include "bench/Compare.h"
#include "platform/Input.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "tests/platform/text/Faces.h"
#include "ui/list/List.h"
#include "ui/text/BitmapTextFormat.h"

using namespace ui;

struct Row : GenericItemRenderer {
  void Initialize() override {
    SetSize(300, 40);
    SetSkin(Look::DEFAULT, Make<platform::Quad>(10, 10));
    SetLabelFormat(Look::DEFAULT, Make<BitmapTextFormat>("Body", 16));
  }
  void RenderItem() override { SetCaption("Row " + std::to_string(ToInt32(ToNumber(fData)))); }
};

struct Screen {
  explicit Screen(int count) {
    platform::Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
    platform::Display::Current().start({0, 0, 800, 600}, [this] { return root; });
    platform::Runtime::Current().advance(17);
    std::vector<int> numbers;
    for (int i = 0; i < count; ++i) numbers.push_back(1000 + i);
    list->SetItemRendererType(Class<Row>());
    list->SetDataProvider(Make<ListCollection>(numbers));
    list->SetSize(300, 500);
    root->addChild(list);
    platform::Input::Current().movePointer({700, 100});
    Scroll(600);
  }
  // To and fro, past a new row every third tick.
  void Scroll(int ticks) {
    Context::Use turn(context);
    for (int i = 0; i < ticks; ++i) {
      const double next = list->VerticalScrollPosition() + speed;
      if (next < 0 || next > 3500) speed = -speed;
      list->SetVerticalScrollPosition(next);
      platform::Runtime::Current().advance(17);
    }
  }
  size_t Rows() {
    Context::Use turn(context);
    return InstanceCounter::Get({"Row"}).size();
  }

  Context context;
  Context::Use making{context};
  Ref<Sprite> root = Make<Sprite>();
  Ref<List> list = Make<List>();
  double speed = 13;
};

int main() {
  Screen shortList(100), longList(10000);
  bench::Expect(longList.Rows() == shortList.Rows(), "a long list has as many renderers as a short one");
  bench::Expect(bench::AllocationsOf([&] { longList.Scroll(1000); }) == 0, "scrolling allocates nothing");
  bench::Compare(
      "10000 rows scroll", 1.1, [&] { longList.Scroll(20000); }, "100 rows",
      [&] { shortList.Scroll(20000); });
}
