#include "ui/button/Button.h"

#include "platform/Device.h"
#include "platform/display/Quad.h"
#include "tests/platform/text/Faces.h"
#include "tests/ui/UITest.h"
#include "ui/text/BitmapTextFormat.h"

using namespace ui;
using platform::Input, platform::Quad;

// A text of 40 × 10 that stands on a line 8 below its top.
struct Block : ITextRenderer {
  const std::string& Text() const override { return fText; }
  void SetText(const std::string& text) override { fText = text; }
  double Baseline() const override { return 8; }
  Point MeasureText() const override { return {40, 10}; }
  void Draw() override { SetSizeInternal(40, 10, false); }
  std::string fText;
};

// Writes down what it tells and is told, with the state that listeners read.
struct Talker : Button {
  using Button::Button;
  void Construct() override {
    Button::Construct();
    const auto hear = [this](const char* what, auto& signal) {
      Keep(signal.add([this, what] { Say(what); }));
    };
    hear("press", OnPress);
    hear("release", OnRelease);
    hear("hover", OnHover);
    hear("out", OnHoverOut);
    hear("change", OnChange);
    Released = [this](Button&) { Say("released"); };
  }
  void DoOnPress() override { Say("[press]"); }
  void DoOnRelease() override { Say("[release]"); }
  void DoOnHover() override { Say("[hover]"); }
  void DoOnHoverOut() override { Say("[out]"); }
  void Say(const std::string& what) { heard += what + " "; }
  using Button::CurrentSkin, Button::CurrentState, Button::SetCurrentState;
  std::string heard;
};

struct ButtonTest : UITest {
  // Gives what was heard and the state that it led to.
  std::string After(const std::function<void()>& act) {
    act();
    Tick();
    return std::exchange(button->heard, "") + "→ " + button->CurrentState();
  }
  Ref<Talker> AddButton() {
    const Ref<Talker> added = Add<Talker>("", nullptr, "", 100, 100, 100, 40);
    Tick();
    return added;
  }
  Ref<Talker> button = AddButton();
  Input& input = Input::Current();
};

TEST_F(ButtonTest, AMouseHoversPressesAndReleases) {
  button->SetIsToggle(true);
  EXPECT_EQ("hover [hover] → hover", After([&] { input.movePointer({150, 120}); }));
  EXPECT_EQ("[press] press → down", After([&] { input.pressPointer({150, 120}); }));
  EXPECT_EQ("hover [hover] release [release] released change → hover", After([&] {
              input.releasePointer({150, 120});
            }));
  EXPECT_TRUE(button->IsSelected());
  EXPECT_EQ("out [out] → up", After([&] { input.movePointer({50, 50}); }));
}

TEST_F(ButtonTest, AFingerReleasesWithoutHovering) {
  platform::Device::Current().isInPage = false;
  platform::Display::Current().touches()->setKind({false, true});
  EXPECT_EQ("[press] press → down", After([&] { input.pressFinger(1, {150, 120}); }));
  EXPECT_EQ("→ down", After([&] { input.pressFinger(2, {160, 120}); }));
  EXPECT_EQ("out [out] release [release] released → up", After([&] { input.releaseFinger(1, {150, 120}); }));
}

TEST_F(ButtonTest, ADragOutReleasesNothing) {
  const auto press = [&] { input.pressPointer({150, 120}); };
  const auto drag = [&] { input.movePointer({50, 50}); };
  const auto release = [&] { input.releasePointer({50, 50}); };
  After(press);
  EXPECT_EQ("out [out] → up", After(drag));
  EXPECT_EQ("→ up", After(release));

  button->KeepDownStateOnRollOut = true;
  After(press);
  EXPECT_EQ("→ down", After(drag));
  EXPECT_EQ("out [out] → up", After(release));
}

TEST_F(ButtonTest, WhatIsDisabledStaysSoUntilItIsEnabled) {
  After([&] { input.pressPointer({150, 120}); });
  EXPECT_EQ("out [out] → disabled", After([&] { button->SetIsEnabled(false); }));
  EXPECT_EQ("→ disabled", After([&] { input.releasePointer({150, 120}); }));
  EXPECT_EQ("→ disabled", After([&] {
              button->setVisible(false);
              button->setVisible(true);
            }));
  EXPECT_EQ("→ disabled", After([&] {
              button->removeFromParent();
              root->addChild(button);
            }));
  input.leavePointer();
  EXPECT_EQ("→ up", After([&] { button->SetIsEnabled(true); }));
  EXPECT_THROW(button->SetCurrentState("asleep"), std::invalid_argument);

  button->Keep(button->OnHoverOut.add([&] { button->SetIsEnabled(false); }));
  After([&] { input.movePointer({150, 120}); });
  After([&] { input.leavePointer(); });
  EXPECT_EQ("disabled", button->CurrentState());
}

TEST_F(ButtonTest, AButtonMayEndWhatItStandsIn) {
  const Ref<Sprite> popup = Make<Sprite>();
  popup->addChild(button);
  root->addChild(popup);
  button->SetIsToggle(true);
  button->Keep(button->OnRelease.add([&] { popup->dispose(); }));
  input.pressPointer({150, 120});
  input.releasePointer({150, 120});
  Tick(2);
  EXPECT_EQ(0, root->numChildren());
  EXPECT_EQ(0, CountErrors());
}

TEST_F(ButtonTest, EachStateShowsItsOwnSkinOrTheDefault) {
  std::map<const DisplayObject*, std::string> names;
  std::vector<Ref<DisplayObject>> skins;
  for (const char* name : {"DefaultSkin", "UpSkin", "DownSkin", "SelectedUpSkin"}) {
    skins.push_back(Make<Quad>(10, 10));
    names[skins.back().get()] = name;
    EXPECT_TRUE(SetProperty(*button, name, Ref<Object>(skins.back())));
  }
  const auto shown = [&] {
    Tick();
    return names[button->CurrentSkin().get()];
  };
  EXPECT_EQ("UpSkin", shown());
  input.pressPointer({150, 120});
  EXPECT_EQ("DownSkin", shown());
  button->SetIsSelected(true);
  EXPECT_EQ("DefaultSkin", shown());
  button->removeFromParent();
  root->addChild(button);
  EXPECT_EQ("SelectedUpSkin", shown());

  button->dispose();
  for (const Ref<DisplayObject>& skin : skins) EXPECT_TRUE(skin->isDisposed()) << names[skin.get()];
}

TEST_F(ButtonTest, PropertiesOfTheLabelFollowTheState) {
  const auto text = [&] { return As<UIControl>(button->getChildAt(0))->alpha(); };
  button->LabelProperties()->Set("alpha", 1);
  button->LabelProperties(Look::DOWN)->Set("alpha", 0.5);
  input.pressPointer({150, 120});
  Tick();
  EXPECT_EQ(0.5, text());
  button->LabelProperties(Look::DOWN)->Set("alpha", 0.25);
  Tick();
  EXPECT_EQ(0.25, text());
}

TEST_F(ButtonTest, IsAsLargeAsItsContentAndItsFirstSkin) {
  struct Case {
    const char* says;
    bool hasText, hasIcon;
    const char* iconPosition;
    double gap;
    Point size;
  };
  const Case cases[] = {
      {"a skin alone, whatever the paddings", false, false, "left", 10, {30, 30}},
      {"a text", true, false, "left", 10, {50, 30}},
      {"an icon", false, true, "left", 10, {30, 50}},
      {"side by side", true, true, "left", 6, {66, 50}},
      {"one above the other", true, true, "top", 6, {50, 66}},
      {"at opposite edges", true, true, "right", INFINITY, {63, 50}},
  };
  for (const auto& [says, hasText, hasIcon, iconPosition, gap, size] : cases) {
    const Ref<Button> one = Make<Button>(hasText ? "text" : "", hasIcon ? Make<Quad>(10, 40) : nullptr);
    one->SetLabelFactory([] { return Make<Block>(); });
    one->SetSkin(Look::DEFAULT, Make<Quad>(30, 30));
    one->SetSkin(Look::DISABLED, Make<Quad>(5, 5));
    one->SetPaddings(3, 7, 7, 3);
    one->SetIconPosition(iconPosition);
    one->SetGap(gap);
    root->addChild(one);
    Tick();
    EXPECT_EQ(size, (Point{one->width(), one->height()})) << says;
    one->SetIsEnabled(false);
    Tick();
    EXPECT_EQ(size, (Point{one->width(), one->height()})) << says << ", disabled";
  }
}

TEST_F(ButtonTest, ACaptionThatIsTooLongIsWrittenSmaller) {
  platform::Fonts::Current().add("Mono", FontFile("DejaVuSansMono.ttf"));
  const Ref<Button> narrow = Add<Button>("Einstellungen", nullptr, "", 0, 0, 80);
  narrow->SetLabelFormat(Look::DEFAULT, Make<BitmapTextFormat>("Mono", 20));
  const auto width = [&] {
    Tick();
    return narrow->getChildAt(narrow->numChildren() - 1)->width();
  };
  EXPECT_LE(width(), 80);
  EXPECT_GT(width(), 60);
  narrow->SetCaption("Ok");
  const double usual = width();
  narrow->setWidth(300);
  EXPECT_EQ(usual, width());
}

TEST_F(ButtonTest, IconAndLabelStandTogether) {
  struct Case {
    const char *iconPosition, *horizontal, *vertical;
    double gap;
    Point label, icon;
  };
  // 200 × 100, paddings 10 and below 20; the icon is 20 × 30.
  const Case cases[] = {
      {"left", "center", "middle", 6, {93, 45}, {67, 35}},
      {"left", "left", "top", 6, {36, 10}, {10, 0}},
      {"right", "right", "bottom", 6, {124, 70}, {170, 60}},
      {"leftBaseline", "center", "middle", 6, {93, 45}, {67, 23}},
      {"top", "center", "middle", 6, {80, 63}, {90, 27}},
      {"bottom", "right", "bottom", 6, {150, 34}, {170, 50}},
      {"left", "center", "middle", INFINITY, {150, 45}, {10, 35}},
      {"bottom", "left", "middle", INFINITY, {10, 10}, {10, 50}},
  };
  const Ref<Quad> icon = Make<Quad>(20, 30);
  const Ref<Button> one = Make<Button>("text", icon);
  one->SetLabelFactory([] { return Make<Block>(); });
  one->SetPaddings(10, 10, 20, 10);
  one->SetSize(200, 100);
  root->addChild(one);
  for (const auto& [iconPosition, horizontal, vertical, gap, atLabel, atIcon] : cases) {
    one->SetIconPosition(iconPosition);
    one->SetHorizontalAlign(horizontal);
    one->SetVerticalAlign(vertical);
    one->SetGap(gap);
    Tick();
    const Ref<DisplayObject> label = one->getChildAt(0);
    EXPECT_EQ(atLabel, (Point{label->x(), label->y()})) << iconPosition << " " << horizontal;
    EXPECT_EQ(atIcon, (Point{icon->x(), icon->y()})) << iconPosition << " " << horizontal;
  }
}

TEST_F(ButtonTest, NoCalloutOpensUnderARestingMouse) {
  int opened = 0;
  button->SetCalloutFactory([&](Button&) {
    ++opened;
    return nullptr;
  });
  button->setVisible(false);
  After([&] { input.movePointer({150, 120}); });
  After([&] { button->setVisible(true); });
  EXPECT_EQ(0, opened);
  After([&] { input.movePointer({151, 120}); });
  EXPECT_EQ(1, opened);
  After([&] { input.movePointer({152, 120}); });
  EXPECT_EQ(1, opened) << "it is open";
}

TEST_F(ButtonTest, ACalloutIsOpenWhileTheMouseIsOnTheButton) {
  std::vector<Ref<DisplayObject>> opened;
  button->SetCalloutFactory([&](Button&) {
    opened.push_back(Make<Quad>(10, 10));
    root->addChild(opened.back());
    return opened.back();
  });
  After([&] { input.movePointer({150, 120}); });
  ASSERT_EQ(1u, opened.size());
  EXPECT_TRUE(opened[0]->isOnStage());
  After([&] { input.movePointer({50, 50}); });
  EXPECT_FALSE(opened[0]->isOnStage());
  After([&] { input.movePointer({150, 120}); });
  After([&] { input.pressPointer({150, 120}); });
  After([&] { input.releasePointer({150, 120}); });
  EXPECT_FALSE(opened.back()->isOnStage()) << "whoever has pressed knows what it is";
  After([&] { input.movePointer({50, 50}); });
  After([&] { input.movePointer({150, 120}); });
  EXPECT_TRUE(opened.back()->isOnStage());
  button->dispose();
  EXPECT_TRUE(opened.back()->isDisposed());
}
