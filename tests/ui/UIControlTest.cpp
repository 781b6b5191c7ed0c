#include "ui/UIControl.h"

#include "tests/ui/UITest.h"
#include "ui/ValidationQueue.h"

using namespace ui;

// Writes down each step of its life.
struct Probe : UIControl {
  explicit Probe(std::string name = "a") : id(std::move(name)) {}
  void Initialize() override { Say("init"); }
  void Draw() override {
    std::string flags;
    for (const Literal flag : {"size", "state", "data", "layout"})
      flags += IsInvalid(flag) ? flag.substr(0, 2) : "";
    Say("draw:" + flags);
    if (onDraw) onDraw();
    SetSizeInternal(measured.width, measured.height, false);
  }
  void Say(const std::string& what) { story() += id + "." + what + " "; }
  static std::string& story() {
    struct Story {
      std::string text;
    };
    return Context::Of<Story>().text;
  }

  std::string id;
  std::function<void()> onDraw;
  Rect measured = {0, 0, 30, 20};
};

struct UIControlTest : UITest {
  std::string Story() { return std::exchange(Probe::story(), ""); }
};

TEST_F(UIControlTest, AControlIsStyledThenInitializedThenDrawnOnceWithAllItWasGiven) {
  theme->SetInitializerForClass<Probe>([](Probe& probe) { probe.Say("style"); });
  const Ref<Probe> probe = Make<Probe>();
  probe->SetIsEnabled(false);
  root->addChild(probe);
  EXPECT_EQ("a.style a.init ", Story());
  Tick();
  EXPECT_EQ("a.draw:sistdala ", Story());
  Tick();
  EXPECT_EQ("", Story());

  probe->Invalidate("data");
  probe->Invalidate("layout");
  probe->SetIsEnabled(true);
  Tick();
  EXPECT_EQ("a.draw:stdala ", Story());
}

TEST_F(UIControlTest, ContainersAreDrawnBeforeWhatTheyHold) {
  const Ref<Probe> inner = Make<Probe>("inner"), outer = Make<Probe>("outer");
  outer->addChild(inner);
  root->addChild(outer);
  Tick();
  Story();
  outer->onDraw = [&] { inner->Invalidate("layout"); };
  inner->Invalidate("data");
  outer->Invalidate("data");
  Tick();
  EXPECT_EQ("outer.draw:da inner.draw:dala ", Story());
}

TEST_F(UIControlTest, AControlThatAlwaysInvalidatesItselfDoesNotStopTheGame) {
  const Ref<Probe> probe = Add<Probe>();
  int drawn = 0;
  probe->onDraw = [&] {
    ++drawn;
    probe->Invalidate("layout");
    probe->Invalidate("data");
  };
  Tick();
  EXPECT_EQ(10, drawn);
  Tick();
  EXPECT_EQ(11, drawn);
}

TEST_F(UIControlTest, ControlsThatAlwaysChangeEachOtherDoNotStopTheGame) {
  const Ref<Probe> one = Add<Probe>(), other = Add<Probe>();
  int drawn = 0;
  one->onDraw = [&] { ++drawn, other->Invalidate("size"); };
  other->onDraw = [&] { one->Invalidate("size"); };
  Tick();
  const int before = drawn;
  Tick();
  EXPECT_GT(drawn, before);
  const std::vector<LogEntry> warnings = Log::GetEntries({3});
  ASSERT_EQ(1u, warnings.size());
  EXPECT_NE(std::string::npos, warnings[0].Message.find("Probe")) << warnings[0].Message;
}

TEST_F(UIControlTest, WhatChangedWhileAControlWasAwayIsDrawnWhenItReturns) {
  const Ref<Probe> probe = Add<Probe>();
  Tick();
  Story();
  probe->removeFromParent();
  probe->Invalidate("data");
  probe->Validate();
  Tick();
  EXPECT_EQ("", Story());
  root->addChild(probe);
  Tick();
  EXPECT_EQ("a.draw:da ", Story());

  probe->Invalidate("size");  // and it may leave before it was drawn
  probe->removeFromParent();
  Tick();
  root->addChild(probe);
  Tick();
  EXPECT_EQ("a.draw:si ", Story());
}

TEST_F(UIControlTest, AnErrorInOneDrawingSparesTheOthersAndTheControl) {
  const Ref<Probe> broken = Add<Probe>("broken"), fine = Add<Probe>("fine");
  broken->onDraw = [] { throw std::logic_error("torn"); };
  Tick(2);
  EXPECT_EQ(1, CountErrors());
  broken->onDraw = nullptr;
  Story();
  broken->Invalidate("data");
  fine->Invalidate("data");
  Tick();
  EXPECT_EQ("broken.draw:sistdala fine.draw:da ", Story());  // what it had to do is still to be done
}

TEST_F(UIControlTest, WhatCannotBeBuiltOrStyledAtFirstIsTriedAgain) {
  struct Ruin : Probe {
    using Probe::Probe;
    void Initialize() override {
      addChild(Make<Sprite>());
      if (failures-- > 0) throw std::logic_error("broken");
    }
    int failures = 1;
  };
  theme->SetInitializerForClass<Ruin>([](Ruin&) { throw std::logic_error("no such picture"); });
  const Ref<Ruin> ruin = Make<Ruin>();
  root->addChild(ruin);
  EXPECT_EQ(2, CountErrors());  // the theme's, and its own
  ValidationQueue::Draw(*ruin);
  EXPECT_EQ(1, ruin->numChildren());
  EXPECT_EQ(30, ruin->width());
}

TEST_F(UIControlTest, ValidateMeasuresAtOnceEvenBeforeTheControlWasToldOfTheStage) {
  struct Outer : Probe {
    using Probe::Probe;
    void Initialize() override {
      static_cast<UIControl&>(*getChildAt(0)).Validate();
      Say("measured " + NumberText(getChildAt(0)->width()));
    }
  };
  const Ref<Outer> outer = Make<Outer>("outer");
  outer->addChild(Make<Probe>("inner"));
  root->addChild(outer);
  EXPECT_EQ("inner.init inner.draw:sistdala outer.measured 30 ", Story());
  Tick();
  EXPECT_EQ("outer.draw:sistdala ", Story());
}

TEST_F(UIControlTest, ExplicitSizesWinOverMeasuredOnesAndLimitsHoldForTheLatter) {
  const Ref<Probe> probe = Add<Probe>();
  const auto size = [&] {
    Tick();
    return NumberText(probe->width()) + "x" + NumberText(probe->height());
  };
  EXPECT_EQ("30x20", size());
  probe->SetMinWidth(50);
  EXPECT_EQ("50x20", size());
  probe->SetMaxWidth(40);  // below the minimum: it wins
  EXPECT_EQ("40x20", size());
  probe->setWidth(100);
  probe->measured.height = 25;
  EXPECT_EQ("100x25", size());
  probe->SetSize(7, 8);
  EXPECT_EQ("7x8", size());
  probe->SetSize(NAN, 8);
  EXPECT_EQ("40x8", size());
  EXPECT_THROW(probe->SetMinHeight(NAN), std::invalid_argument);
}

TEST_F(UIControlTest, SmallControlsAreTouchedBesideTheirEdgesToo) {
  const Ref<Probe> probe = Add<Probe>();
  probe->setX(10.7);
  probe->SetSize(20, 20);
  probe->SetMinTouchWidth(32);
  probe->SetIsQuickHitAreaEnabled(true);
  EXPECT_EQ(10, probe->x());
  EXPECT_EQ(probe, root->hitTest({5, 5}, true));  // from 4 to 36
  EXPECT_FALSE(root->hitTest({3, 5}, true));
  EXPECT_FALSE(root->hitTest({5, 21}, true));
  probe->setTouchable(false);
  EXPECT_FALSE(root->hitTest({15, 5}, true));
}

TEST_F(UIControlTest, TheThemeGoesByExactClassAndByTheNameThatWasRegisteredFirst) {
  struct Special : Probe {};
  theme->SetInitializerForClass<Probe>([](Probe& probe) { probe.Say("plain"); });
  theme->SetInitializerForClass<Probe>([](Probe& probe) { probe.Say("pink"); }, "pink");
  theme->SetInitializerForClass<Probe>([](Probe& probe) { probe.Say("blue"); }, "blue");
  const auto add = [&](const Ref<UIControl>& control, const std::string& names) {
    control->setName(names);
    root->addChild(control);
    const std::string story = Story();
    return story.substr(0, story.find(' '));
  };
  EXPECT_EQ("a.plain", add(Make<Probe>(), "unknown"));
  EXPECT_EQ("a.pink", add(Make<Probe>(), "blue pink"));
  EXPECT_EQ("a.init", add(Make<Special>(), "pink"));

  const Ref<Probe> probe = Make<Probe>();
  EXPECT_EQ("a.blue", add(probe, "blue"));
  EXPECT_EQ("", add(probe, "pink"));  // moving or renaming styles nothing again
  probe->AddStyle("pink");
  EXPECT_EQ("", Story());
  probe->RemoveStyle("blue");
  probe->AddStyle("blue");
  EXPECT_EQ("a.pink ", Story());
}

TEST_F(UIControlTest, AThemeMayAlsoGoByBaseClassesAndStyleWhatIsNoControl) {
  struct Special : Probe {};
  struct Rare : Special {};
  theme->SetInitializerForClass<Special>([](Probe& probe) { probe.Say("special"); });
  theme->SetInitializerForClass<Rare>([](Probe& probe) { probe.Say("rare"); });
  theme->SetInitializerForClass<UIControl>([](UIControl& control) { control.SetMinWidth(7); });
  theme->SetInitializerForClass<Probe>(
      [](Probe& probe) { probe.Say(probe.MinWidth() == 7 ? "probe" : "early"); });
  theme->SetInitializerForClass<Sprite>([](Sprite& sprite) { sprite.setAlpha(0.5); });
  theme->ExactTypeMatching = false;
  Add<Rare>();
  EXPECT_EQ("a.probe a.special a.rare a.init ", Story());

  const auto addWithChild = [&] {
    const Ref<Sprite> sprite = Make<Sprite>();
    sprite->addChild(Make<Probe>());
    root->addChild(sprite);
    Story();
    return sprite;
  };
  EXPECT_EQ(1, addWithChild()->alpha());
  theme->SetRequiredBaseClass<DisplayObject>();
  theme->ProcessRecursively = false;
  const Ref<Sprite> sprite = addWithChild();
  EXPECT_EQ(0.5, sprite->alpha());
  EXPECT_FALSE(As<UIControl>(sprite->children()[0])->IsThemeApplied());
}
