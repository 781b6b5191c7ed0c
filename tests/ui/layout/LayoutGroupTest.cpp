#include "ui/layout/LayoutGroup.h"

#include "platform/display/Quad.h"
#include "tests/ui/UITest.h"
#include "ui/layout/StackLayout.h"

using namespace ui;

struct LayoutGroupTest : UITest {
  Ref<UIControl> AddControl(LayoutGroup& group, double width, double height) {
    const Ref<UIControl> control = Make<UIControl>();
    control->SetSize(width, height);
    group.addChild(control);
    return control;
  }
  static std::string Size(const UIControl& control) {
    return NumberText(control.width()) + "x" + NumberText(control.height());
  }
};

TEST_F(LayoutGroupTest, FollowsItsChildrenAndItsLayout) {
  const Ref<LayoutGroup> group = Add<LayoutGroup>();
  const Ref<HorizontalLayout> row = Make<HorizontalLayout>();
  row->SetGap(20);
  group->SetLayout(row);
  const Ref<UIControl> first = AddControl(*group, 200, 60), second = AddControl(*group, 200, 60);
  Tick();
  EXPECT_EQ(220, second->x());
  EXPECT_EQ("420x60", Size(*group));

  group->SetSize(600, 100);
  Tick();
  EXPECT_EQ(90, first->x());
  EXPECT_EQ(20, first->y());
  EXPECT_EQ("600x100", Size(*group));

  first->setWidth(100);
  row->SetHorizontalAlign("left");
  Tick();
  EXPECT_EQ(120, second->x());
  group->removeChild(first);
  Tick();
  EXPECT_EQ(0, second->x());
  group->removeChildren(true);
  Tick();
  EXPECT_EQ(0, CountErrors());
}

TEST_F(LayoutGroupTest, WithoutALayoutItIsAsLargeAsWhatItHolds) {
  const Ref<LayoutGroup> group = Add<LayoutGroup>();
  const Ref<UIControl> control = AddControl(*group, 50, 50);
  control->setX(10);
  const Ref<platform::Quad> quad = Make<platform::Quad>(20, 20);
  quad->setX(100);
  group->addChild(quad);
  group->SetClipContent(true);
  Tick();
  EXPECT_EQ("120x50", Size(*group));
  EXPECT_EQ((Rect{0, 0, 120, 50}), group->clipRect());
  quad->setX(200);  // unnoticed
  Tick();
  EXPECT_EQ("120x50", Size(*group));
  control->SetIncludeInLayout(false);
  Tick();
  EXPECT_EQ("220x50", Size(*group));
}
