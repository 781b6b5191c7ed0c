/*
 * Tests that a group which requires a selection keeps one toggle on, listening to its toggles and
 * switching the others off. The tests change a tab or the group, then compare State(): "001 1"
 * means the third tab is on and one change was told.
 */
#include "ui/ToggleGroup.h"

#include <gtest/gtest.h>

using namespace ui;

// Stores the value before announcing it, and stays silent when nothing differs, so the group can
// set a tab from within its listener without endless calls.
struct Tab : IToggle {
  bool IsSelected() const override { return isSelected; }
  void SetIsSelected(bool value) override {
    if (std::exchange(isSelected, value) != value) OnChange.dispatch(*this);
  }
  bool isSelected = false;
};

struct ToggleGroupTest : testing::Test {
  ToggleGroupTest() {
    for (const Ref<Tab>& tab : tabs) group->AddItem(tab);
  }
  // Which tabs are on, and how often the group told of a change since the last call.
  std::string State() {
    std::string state;
    for (const Ref<Tab>& tab : tabs) state += tab->isSelected ? '1' : '0';
    return state + " " + std::to_string(std::exchange(changes, 0));
  }

  int changes = 0;
  Ref<ToggleGroup> group = Make<ToggleGroup>();
  // Connected before the constructor body adds the tabs, so the first selection is counted too.
  Connection change = group->OnChange.add([this] { ++changes; });
  std::vector<Ref<Tab>> tabs = {Make<Tab>(), Make<Tab>(), Make<Tab>()};
};

TEST_F(ToggleGroupTest, OneOfTheTogglesIsAlwaysOn) {
  EXPECT_EQ("100 1", State());
  tabs[2]->SetIsSelected(true);
  EXPECT_EQ("001 1", State());
  // The group turns it on again and tells of no change.
  tabs[2]->SetIsSelected(false);
  EXPECT_EQ("001 0", State());
  EXPECT_THROW(group->SetSelectedIndex(3), std::out_of_range);
  EXPECT_THROW(group->SetSelectedIndex(-1), std::out_of_range);
  EXPECT_THROW(group->AddItem(tabs[0]), std::logic_error);
}

TEST_F(ToggleGroupTest, AListenerThatFailsLeavesOneOn) {
  const Connection broken = tabs[0]->OnChange.add([] { throw std::logic_error("broken"); });
  tabs[2]->SetIsSelected(true);
  // Two, since the fixture's own first selection has not been read yet; tabs[0] throws as it goes
  // off.
  EXPECT_EQ("001 2", State());
  tabs[1]->SetIsSelected(true);
  EXPECT_EQ("010 1", State());
}

TEST_F(ToggleGroupTest, NoneMayBeOnWhenNoneIsRequired) {
  group->SetIsSelectionRequired(false);
  State();
  tabs[0]->SetIsSelected(false);
  EXPECT_EQ("000 1", State());
  group->SetIsSelectionRequired(true);
  EXPECT_EQ("100 1", State());
  group->SetIsEnabled(false);
  EXPECT_EQ("000 1", State());
  // A disabled group switches it off again at once.
  tabs[1]->SetIsSelected(true);
  EXPECT_EQ("000 0", State());
}

TEST_F(ToggleGroupTest, TheSelectionStaysWithItsToggleWhenOthersLeave) {
  group->SetSelectedItem(tabs[1]);
  State();
  // The index falls from 1 to 0, but the selected toggle is the same, so no change is told.
  group->RemoveItem(tabs[0]);
  EXPECT_EQ("010 0", State());
  EXPECT_TRUE(group->SelectedItem() == tabs[1]);
  group->RemoveItem(tabs[1]);
  EXPECT_EQ("011 1", State());  // one that left keeps what it shows
  group->RemoveItem(tabs[2]);
  EXPECT_EQ(-1, group->SelectedIndex());
}

TEST(GroupedToggle, KnowsItsGroup) {
  struct Knowing : IGroupedToggle {
    bool IsSelected() const override { return false; }
    void SetIsSelected(bool) override {}
  };
  const Ref<ToggleGroup> group = Make<ToggleGroup>();
  const Ref<Knowing> toggle = Make<Knowing>();
  group->AddItem(toggle);
  EXPECT_TRUE(toggle->ToggleGroupRef.lock() == group);
  // Leaving empties the toggle's weak link, although the group itself still lives.
  group->RemoveItem(toggle);
  EXPECT_FALSE(toggle->ToggleGroupRef.lock());
}
