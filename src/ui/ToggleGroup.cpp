/*
 * Keeps the selected index and the toggles' own states in step, in both directions.
 * SetSelectedIndex switches the toggles to match an index, and Follow turns a change that began at
 * a toggle into a call of SetSelectedIndex. While the former runs, fIsSelecting is set, so that
 * the group doesn't answer its own switching.
 */
#include "ui/ToggleGroup.h"

namespace ui {

int ToggleGroup::IndexOf(const IToggle& toggle) const {
  for (size_t i = 0; i < fItems.size(); ++i)
    if (fItems[i].toggle.get() == &toggle) return int(i);
  return -1;
}

Ref<IToggle> ToggleGroup::SelectedItem() const {
  return fSelectedIndex < 0 ? nullptr : fItems[size_t(fSelectedIndex)].toggle;
}

void ToggleGroup::AddItem(const Ref<IToggle>& toggle) {
  if (!toggle) throw std::invalid_argument("IToggle passed to ToggleGroup.AddItem must not be null.");
  if (HasItem(toggle)) throw std::logic_error("Cannot add an item to a ToggleGroup more than once");
  fItems.push_back({toggle, {}});
  if (fSelectedIndex < 0 && fIsSelectionRequired)
    SetSelectedItem(toggle);
  else
    toggle->SetIsSelected(false);
  // The toggle is looked up again, since a listener of OnChange may have removed it meanwhile. The
  // group starts to listen only after the toggle's first switch.
  if (const int index = IndexOf(*toggle); index >= 0)
    fItems[size_t(index)].change =
        toggle->OnChange.add(WhileAlive(this, [this](IToggle& changed) { Follow(changed); }));
  if (const auto grouped = As<IGroupedToggle>(toggle)) grouped->ToggleGroupRef = RefTo(this);
}

void ToggleGroup::RemoveItem(const Ref<IToggle>& toggle) {
  const int index = IndexOf(*toggle);
  if (index < 0) return;
  fItems.erase(fItems.begin() + index);
  if (const auto grouped = As<IGroupedToggle>(toggle)) grouped->ToggleGroupRef = {};
  if (index != fSelectedIndex) {
    if (index < fSelectedIndex) --fSelectedIndex;
    return;
  }
  // kGone equals no index that can follow, so OnChange is dispatched even when the number stays:
  // with B selected in A, B, C, removing B gives min(1, 1) = 1, which is C now.
  fSelectedIndex = kGone;
  SetSelectedIndex(fIsSelectionRequired ? std::min(index, int(fItems.size()) - 1) : -1);
}

void ToggleGroup::SetSelectedIndex(int index) {
  const int count = int(fItems.size());
  if (index >= count || (fIsEnabled && fIsSelectionRequired && index < 0 && count > 0))
    throw std::out_of_range("Index " + std::to_string(index) + " is out of range " + std::to_string(count) +
                            " for ToggleGroup");
  if (!fIsEnabled) index = -1;
  const bool hasChanged = index != fSelectedIndex;
  fSelectedIndex = index;
  fIsSelecting = true;
  for (int i = 0; i < int(fItems.size()); ++i)  // by index: listeners of a toggle may change the group
    Guard(Log::LEVEL_ERROR, "Failed to switch a toggle, e=", [this, i, toggle = fItems[size_t(i)].toggle] {
      toggle->SetIsSelected(i == fSelectedIndex);
    });
  fIsSelecting = false;
  if (hasChanged) OnChange.dispatch(*this);
}

void ToggleGroup::Follow(const IToggle& changed) {
  if (fIsSelecting) return;
  const int index = IndexOf(changed);
  // Where a selection is required, switching off the current toggle selects it again, without
  // OnChange, as the index stays the same.
  if (changed.IsSelected() || index == fSelectedIndex)
    SetSelectedIndex(changed.IsSelected() || fIsSelectionRequired ? index : -1);
}

void ToggleGroup::SetIsSelectionRequired(bool value) {
  fIsSelectionRequired = value;
  if (value && fIsEnabled && fSelectedIndex < 0 && !fItems.empty()) SetSelectedIndex(0);
}

void ToggleGroup::SetIsEnabled(bool value) {
  // The flag goes first: an enabled group that requires a selection refuses -1 while it has items.
  fIsEnabled = value;
  if (!value) SetSelectedIndex(-1);
}

}  // namespace ui
