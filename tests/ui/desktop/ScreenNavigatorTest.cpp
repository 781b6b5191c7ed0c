#include "ui/desktop/ScreenNavigator.h"

#include "tests/ui/UITest.h"
#include "ui/popup/Screen.h"

using namespace ui;

struct Nest : Screen {
  Signal<> OnHatched;
  Signal<int> OnFed;
  void Activate() override { ++activated; }
  int activated = 0;
};
struct Meadow : Screen {
  Signal<> OnReturn;
};

struct ScreenNavigatorTest : UITest {
  ScreenNavigatorTest() {
    navigator->Keep(navigator->OnChange.add([this] { heard += navigator->ActiveScreenID() + " "; }));
    navigator->Keep(navigator->OnClear.add([this] { heard += "clear "; }));
    navigator->AddScreen("nest",
                         ScreenNavigatorItem(Class<Nest>(), {{"alpha", 0.5}})
                             .On(&Nest::OnHatched, "meadow")
                             .On(&Nest::OnFed, [this](int grams) { heard += std::to_string(grams) + "g "; }));
    navigator->AddScreen("meadow", ScreenNavigatorItem(meadow).On(&Meadow::OnReturn, "nest"));
  }
  std::string Heard() { return std::exchange(heard, ""); }

  Ref<Meadow> meadow = Make<Meadow>();
  Ref<ScreenNavigator> navigator = Add<ScreenNavigator>();
  std::string heard;
};

TEST_F(ScreenNavigatorTest, EventsLeadFromScreenToScreen) {
  const Ref<Nest> nest = As<Nest>(navigator->ShowDefaultScreen());
  EXPECT_EQ(0.5, nest->alpha());
  EXPECT_EQ(1, nest->activated);
  EXPECT_EQ(nest, navigator->ShowScreen("nest"));
  nest->OnFed.dispatch(5);
  nest->OnHatched.dispatch();
  EXPECT_EQ("nest 5g meadow ", Heard());
  EXPECT_EQ(meadow, navigator->ActiveScreen());
  EXPECT_EQ(1, navigator->numChildren());
  EXPECT_TRUE(nest->isDisposed());
  meadow->OnReturn.dispatch();
  EXPECT_FALSE(meadow->isDisposed());
  meadow->OnReturn.dispatch();
  navigator->ClearScreen();
  EXPECT_EQ("nest clear ", Heard());
  EXPECT_EQ(0, navigator->numChildren());

  EXPECT_THROW(navigator->ShowScreen("lake"), std::logic_error);
  EXPECT_THROW(navigator->RemoveScreen("lake"), std::logic_error);
  EXPECT_THROW(navigator->AddScreen("nest", ScreenNavigatorItem(meadow)), std::logic_error);
}

struct Gate : Screen {
  Signal<> OnOpen;
  void Activate() override { OnOpen.dispatch(); }
};

TEST_F(ScreenNavigatorTest, AScreenMayLeadOnAtOnce) {
  navigator->AddScreen("gate", ScreenNavigatorItem(Class<Gate>()).On(&Gate::OnOpen, "meadow"));
  navigator->ShowScreen("gate");
  EXPECT_EQ(meadow, navigator->ActiveScreen());
  EXPECT_EQ(1, navigator->numChildren());
}

TEST_F(ScreenNavigatorTest, TheLastWishDuringATransitionCounts) {
  std::function<void()> end;
  navigator->Transition = [&](const auto&, const auto&, std::function<void()> done) {
    end = std::move(done);
  };
  navigator->ShowScreen("nest");
  EXPECT_EQ(nullptr, navigator->ShowScreen("meadow"));
  navigator->ClearScreen();
  std::exchange(end, nullptr)();
  EXPECT_EQ("nest clear ", Heard());
  EXPECT_EQ(1, navigator->numChildren());  // it is still leaving
  navigator->ShowScreen("meadow");
  std::exchange(end, nullptr)();
  EXPECT_EQ("meadow ", Heard());
  EXPECT_EQ(1, navigator->numChildren());
}

TEST_F(ScreenNavigatorTest, AScreenFillsTheStageBelowItsOffset) {
  navigator->SetScreenOffsetY(40);
  navigator->ShowScreen("meadow");
  Tick();
  EXPECT_EQ((Rect{0, 40, 800, 560}), meadow->bounds());
  platform::Display::Current().stage()->resize(500, 400);
  Tick();
  EXPECT_EQ((Rect{0, 40, 500, 360}), meadow->bounds());
}
