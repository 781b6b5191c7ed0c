#include "ui/scroll/ScrollBar.h"

#include "tests/ui/UITest.h"

using namespace ui;
using platform::Input;

// 500 of 1500 pixels are in view. Buttons are 20 pixels long, so a full bar of 140 leaves 100 to its thumb.
struct ScrollBarTest : UITest {
  ScrollBarTest() {
    theme->SetInitializerForClass<Button>(
        [](Button& button) { button.SetSkin(Look::DEFAULT, Make<platform::Quad>(20, 20)); });
  }
  template <class Bar>
  Ref<Bar> AddBar(double length) {
    const Ref<Bar> bar = Add<Bar>(Axis::VERTICAL);
    bar->setHeight(length);
    bar->SetMaximum(1000);
    bar->SetPage(500);
    bar->Step = 30;
    Tick();
    return bar;
  }
  static std::vector<double> Thumb(const SimpleScrollBar& bar) {
    for (const Ref<DisplayObject>& part : bar.children())
      if (part->name().ends_with("thumb")) return {part->y(), part->height()};
    return {};
  }
  void Press(double y) {
    Input::Current().pressPointer({10, y});
    Tick();
  }
  void Move(double y) {
    Input::Current().movePointer({10, y});
    Tick();
  }
  void Release(double y) {
    Input::Current().releasePointer({10, y});
    Tick();
  }
};
using Reals = std::vector<double>;

TEST_F(ScrollBarTest, TheThumbShowsTheShareInView) {
  const Ref<SimpleScrollBar> simple = AddBar<SimpleScrollBar>(150);
  const Ref<ScrollBar> full = AddBar<ScrollBar>(190);
  struct Case {
    const char* says;
    double value;
    Reals simple, full;
  };
  const Case cases[] = {
      {"beginning", 0, {0, 50}, {20, 50}},
      {"middle", 500, {50, 50}, {70, 50}},
      {"end", 1000, {100, 50}, {120, 50}},
      {"beyond it only the simple one gives way", 1500, {112, 38}, {120, 50}},
  };
  for (const Case& c : cases) {
    simple->SetValue(c.value);
    full->SetValue(c.value);
    Tick();
    EXPECT_EQ(c.simple, Thumb(*simple)) << c.says;
    EXPECT_EQ(c.full, Thumb(*full)) << c.says;
  }
}

TEST_F(ScrollBarTest, TheThumbIsDraggedByWholeStepsAndToTheVeryEnd) {
  const Ref<ScrollBar> bar = AddBar<ScrollBar>(190);
  std::string heard;
  const Connection listening[] = {bar->OnDragStart.add([&] { heard += "start "; }),
                                  bar->OnDragEnd.add([&] { heard += "end "; }),
                                  bar->OnChange.add([&] { heard += NumberText(bar->Value()) + " "; })};
  Press(30);
  Move(35);
  Move(500);
  Release(500);
  EXPECT_EQ("start 60 1000 end ", heard);  // a pixel is worth 10
  heard = "";
  bar->LiveDragging = false;
  Press(130);
  Move(80);
  Move(30);
  Release(30);
  EXPECT_EQ("start 0 end ", heard);
}

TEST_F(ScrollBarTest, PressesBesideTheThumbTurnPagesUpToTheFinger) {
  const Ref<ScrollBar> bar = AddBar<ScrollBar>(190);
  bar->Step = 0;
  bar->SetPage(250);
  Tick();
  Press(140);
  EXPECT_EQ(250, bar->Value());
  Tick(12);
  EXPECT_EQ(250, bar->Value());
  Tick(60);
  const double reached = bar->Value();
  EXPECT_NEAR(140, Thumb(*bar)[0], 1);
  Release(140);
  Tick(60);
  EXPECT_EQ(reached, bar->Value());
}

TEST_F(ScrollBarTest, StepButtonsRepeatWhileTheyAreHeld) {
  const Ref<ScrollBar> bar = AddBar<ScrollBar>(190);
  Press(180);
  EXPECT_EQ(30, bar->Value());
  Release(180);
  Tick(30);
  EXPECT_EQ(30, bar->Value());
  Press(180);
  Tick(30);
  EXPECT_GT(bar->Value(), 100);
  Move(300);
  Release(300);
  const double reached = bar->Value();
  Tick(30);
  EXPECT_EQ(reached, bar->Value());
  Press(10);
  EXPECT_EQ(reached - 30, bar->Value());
  Release(10);
}

TEST_F(ScrollBarTest, WithoutAnythingToScrollItIsDisabled) {
  const Ref<ScrollBar> bar = AddBar<ScrollBar>(190);
  const auto enabled = [&] {
    int count = 0;
    for (const Ref<DisplayObject>& part : bar->children()) count += As<Button>(part)->IsEnabled();
    return count;
  };
  EXPECT_EQ(4, enabled());
  bar->SetMaximum(0);
  Tick();
  EXPECT_EQ(0, enabled() - 1);  // the thumb is hidden
}

TEST_F(ScrollBarTest, TwoTracksMeetUnderTheThumb) {
  const Ref<ScrollBar> bar = AddBar<ScrollBar>(190);
  bar->SetValue(500);
  for (const char* mode : {"stretch", "single"}) {
    bar->SetTrackLayoutMode(mode);
    Tick();
    const bool isStretched = mode == std::string("stretch");
    EXPECT_EQ(isStretched ? 5 : 4, bar->numChildren());
    EXPECT_EQ(isStretched ? 95 : 190, bar->getChildAt(0)->height());
    EXPECT_EQ(isStretched ? 95 : 70, bar->getChildAt(1)->y());
  }
}
