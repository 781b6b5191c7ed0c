/*
 * Tests how a control's looks are chosen and handed on. StateValues picks a value by state and
 * selection, with defaults to fall back on. PartProperties keeps a bag for a part, copies it there
 * and marks the owner when the bag changes. TokenList splits a text into names and joins them
 * again.
 */
#include "ui/StateValues.h"

#include "tests/ui/UITest.h"
#include "ui/IToggle.h"
#include "ui/PropertyBag.h"
#include "ui/button/Button.h"

using namespace ui;

// A control that is also a toggle, so that UpdateValue can learn from it whether it is selected.
struct Switch : UIControl, IToggle {
  explicit Switch(bool isOn) : fIsOn(isOn) {}
  bool IsSelected() const override { return fIsOn; }
  void SetIsSelected(bool value) override { fIsOn = value; }
  bool fIsOn;
};

TEST(StateValues, NoStateShowsTheValueOfAnother) {
  const Ref<StateValues> skins = Make<StateValues>();
  const auto show = [&](const std::string& state, bool isSelected) {
    return ToText(skins->UpdateValue(*Make<Switch>(isSelected), state));
  };
  skins->DefaultValue = "default";
  skins->SetValueForState("down", "down");
  skins->SetValueForState("", "up");
  EXPECT_EQ("down", show("down", false));
  EXPECT_EQ("default", show("up", false));
  // A selected toggle does not borrow the unselected value for "down".
  EXPECT_EQ("default", show("down", true));
  skins->DefaultSelectedValue = "selected";
  EXPECT_EQ("selected", show("down", true));
  skins->SetValueForState("selected down", "down", true);
  EXPECT_EQ("selected down", show("down", true));
  EXPECT_EQ("default", show("hover", false));
}

TEST(PartProperties, ReachThePartInTheOrderInWhichTheyWereFirstSet) {
  struct Owner : UIControl {
    PartProperties fButton{*this};
  };
  const Ref<Owner> owner = Make<Owner>();
  PropertyBag& bag = *owner->fButton.Get();
  bag.Set("width", 10);
  bag.Set("unknown", 1);
  bag.Set("scaleX", 3);
  // Replaces the value but keeps the first place, so the copy sets width to 20 before scaleX to 3.
  bag.Set("width", 20);
  const Ref<Sprite> part = Make<Sprite>();
  part->addChild(Make<Sprite>());
  owner->fButton.CopyTo(*part);
  EXPECT_EQ(3, part->scaleX());  // set after the width, which had made it 1
  EXPECT_TRUE(bag.Delete("scaleX"));
  EXPECT_FALSE(bag.Delete("scaleX"));
  EXPECT_EQ(20, ToNumber(bag.Get("width")));
}

TEST(PartProperties, ABagMayHoldOthers) {
  PropertyBag bag;
  int changes = 0;
  const Connection heard = bag.OnChange.add([&] { ++changes; });
  bag.Child("DownLabelProperties")->Set("x", 5);
  bag.Child("DownLabelProperties")->Set("y", 6);
  EXPECT_EQ(1, changes);  // it has come
  const Ref<Button> button = Make<Button>();
  // The button takes over the nested bag itself, not a copy.
  bag.CopyTo(*button);
  EXPECT_EQ(bag.Child("DownLabelProperties"), button->LabelProperties(Look::DOWN));
}

TEST_F(UITest, ChangedPartPropertiesMarkTheirOwner) {
  struct Owner : UIControl {
    PartProperties fButton{*this};
  };
  const Ref<Owner> owner = Add<Owner>();
  const Ref<PropertyBag> first = owner->fButton.Get();
  const auto isMarked = [&] {
    // Read before the tick, which clears the mark, so the next call tells of new changes alone.
    const bool isInvalid = owner->IsInvalid("styles");
    Tick();
    return isInvalid;
  };
  // Clears the marks left from setting up.
  isMarked();
  first->Set("x", 1);
  EXPECT_TRUE(isMarked());
  owner->fButton.Set(Make<PropertyBag>(Bag{{"x", 2}}));
  EXPECT_TRUE(isMarked());
  first->Set("x", 3);  // nobody's any more
  EXPECT_FALSE(isMarked());
}

TEST(TokenList, IsATextWithBlanks) {
  TokenList names;
  names.SetValue("a  b");
  EXPECT_EQ((std::vector<std::string>{"a", "", "b"}), names.Items());
  EXPECT_EQ("a  b", names.Value());
  EXPECT_FALSE(names.Add("b"));
  // Takes "a" out and leaves "" and "b"; the second call appends it at the end.
  names.Toggle("a");
  names.Toggle("a");
  EXPECT_EQ(" b a", names.Value());
}
