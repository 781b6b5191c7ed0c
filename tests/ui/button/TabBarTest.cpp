#include "ui/button/TabBar.h"

#include "platform/display/Quad.h"
#include "tests/ui/UITest.h"

using namespace ui;
using base::ListCollection;

static Var Tab(const std::string& caption) { return std::make_shared<Bag>(Bag{{"Caption", caption}}); }

struct TabBarTest : UITest {
  TabBarTest() {
    theme->SetInitializerForClass<Button>(
        [](Button& tab) { tab.SetSkin(Look::DEFAULT, Make<platform::Quad>(50, 20)); });
    bar->Keep(bar->OnChange.add([this] { heard += std::to_string(bar->SelectedIndex()) + " "; }));
  }
  std::string Heard() {
    Tick();
    return std::exchange(heard, "");
  }
  Ref<Button> TabAt(int index) const { return As<Button>(bar->getChildAt(index)); }
  std::string Places() {
    Tick();
    std::string places;
    for (const Ref<DisplayObject>& tab : bar->children()) {
      const Axis axis = bar->Direction();
      places += NumberText(PlaceOf(*tab, axis)) + "+" + NumberText(LengthOf(*tab, axis)) + " ";
    }
    return places;
  }

  Ref<ListCollection> items = Make<ListCollection>(Vars{Tab("All"), "Wool", Tab("Races")});
  Ref<TabBar> bar = Make<TabBar>();
  std::string heard;
};

TEST_F(TabBarTest, OneTabIsAlwaysSelected) {
  bar->SetDataProvider(items);
  bar->setWidth(300);
  root->addChild(bar);
  EXPECT_EQ("0 ", Heard());
  EXPECT_EQ("Wool", TabAt(1)->Caption());
  for (const char* expected : {"2 ", ""}) {
    platform::Input::Current().pressPointer({250, 5});
    platform::Input::Current().releasePointer({250, 5});
    EXPECT_EQ(expected, Heard());
    EXPECT_TRUE(TabAt(2)->IsSelected());
  }
  bar->SetSelectedIndex(1);
  EXPECT_EQ("1 ", Heard());
  EXPECT_TRUE(TabAt(1)->IsSelected());
  EXPECT_FALSE(TabAt(2)->IsSelected());
  EXPECT_THROW(bar->SetSelectedIndex(3), std::out_of_range);
  EXPECT_THROW(bar->SetSelectedIndex(-1), std::out_of_range);
  EXPECT_EQ("", Heard());
}

TEST_F(TabBarTest, ATabChosenBeforeTheFirstDrawingStays) {
  bar->SetDataProvider(items);
  bar->SetSelectedIndex(1);
  root->addChild(bar);
  EXPECT_EQ("1 ", Heard());
  EXPECT_TRUE(TabAt(1)->IsSelected());
}

TEST_F(TabBarTest, TheSelectionStaysInsideAShorterList) {
  bar->SetHelperId("tab-");
  bar->SetDataProvider(items);
  root->addChild(bar);
  Tick();
  bar->SetSelectedIndex(2);
  Heard();
  const Ref<Button> first = TabAt(0);
  EXPECT_EQ("tab-0", first->HelperId());
  items->Pop();
  EXPECT_EQ("1 ", Heard());
  EXPECT_EQ(2, bar->numChildren());
  EXPECT_EQ(first, TabAt(0));
  bar->SetCustomTabName("pink");
  EXPECT_EQ("", Heard());
  EXPECT_NE(first, TabAt(0));
  EXPECT_TRUE(TabAt(1)->IsSelected());
  bar->SetDataProvider(nullptr);
  EXPECT_EQ("-1 ", Heard());
}

TEST_F(TabBarTest, TabsShareTheLengthOfTheBar) {
  items->Push("Four");
  bar->SetDataProvider(items);
  bar->SetGap(-1);
  bar->setWidth(400);
  root->addChild(bar);
  EXPECT_EQ("0+100 99+100 198+100 297+100 ", Places());
  bar->SetDirection(Axis::VERTICAL);
  bar->SetGap(2);
  bar->setHeight(280);
  EXPECT_EQ("0+70 72+70 144+70 216+70 ", Places());

  bar->SetDirection(Axis::HORIZONTAL);
  bar->SetGap(5);
  bar->SetSize(NAN, NAN);
  items->Pop();
  Tick();
  EXPECT_EQ(3 * 50 + 2 * 5, bar->width());
  bar->Invalidate();
  Tick();
  EXPECT_EQ(3 * 50 + 2 * 5, bar->width());
}

TEST_F(TabBarTest, AnItemIsSelectedWithoutAWord) {
  bar->SetDataProvider(items);
  root->addChild(bar);
  EXPECT_EQ("0 ", Heard());
  bar->SetSelectedItem("Wool");
  EXPECT_EQ("", Heard());
  EXPECT_TRUE(TabAt(1)->IsSelected());
  bar->SetSelectedItem("Nobody");
  EXPECT_EQ("", Heard());
  EXPECT_TRUE(TabAt(1)->IsSelected() && IsNull(bar->SelectedItem()));
}
