/*
 * Gives a bar skins and a fixed size, then reads the fill's bounds after a tick has laid it out.
 */
#include "ui/ProgressBar.h"

#include "platform/display/Quad.h"
#include "tests/ui/UITest.h"

using namespace ui;
using platform::Quad;

TEST_F(UITest, AProgressBarIsFilledFromItsShortestToItsWholeLength) {
  const Ref<ProgressBar> bar = Add<ProgressBar>();
  const Ref<Quad> fill = Make<Quad>(21, 10), disabled = Make<Quad>(5, 5);
  bar->SetFillSkin(fill);
  bar->SetFillDisabledSkin(disabled);
  bar->SetBackgroundSkin(Make<Quad>(10, 10));
  bar->SetPaddings(2, 10, 2, 10);
  bar->SetSize(241, 20);
  struct Case {
    double value, maximum, width;
  };
  // The fill's own 21 is the shortest, and 241 less both paddings of 10 the whole: 50 of 100 gives
  // 21 + 200 / 2 = 121.
  for (const auto& [value, maximum, width] : std::initializer_list<Case>{
           {0, 0, 21}, {0, 100, 21}, {50, 100, 121}, {150, 100, 221}, {-5, 100, 21}, {NAN, 100, 21}}) {
    bar->SetMaximum(maximum);
    bar->SetValue(value);
    Tick();
    EXPECT_EQ((Rect{10, 2, width, 16}), fill->bounds()) << value << " of " << maximum;
  }
  bar->SetValue(100);
  bar->SetMaximum(50);
  Tick();
  EXPECT_EQ(221, fill->width());

  bar->SetIsEnabled(false);
  Tick();
  EXPECT_TRUE(disabled->visible() && !fill->visible());
  // Now above the maximum of 50, so no value fits the range.
  bar->SetMinimum(60);
  EXPECT_THROW(bar->SetValue(1), std::invalid_argument);
}
