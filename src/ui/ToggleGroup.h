// Binds toggles together so that at most one of them is selected, and always one when a selection is
// required.
#pragma once

#include <vector>

#include "ui/IToggle.h"

namespace ui {

class ToggleGroup : public Object {
 public:
  void AddItem(const Ref<IToggle>& toggle);     // the first one becomes selected when a selection is required
  void RemoveItem(const Ref<IToggle>& toggle);  // the selection stays where it is, or goes to a neighbour
  bool HasItem(const Ref<IToggle>& toggle) const { return IndexOf(*toggle) >= 0; }

  int SelectedIndex() const { return fSelectedIndex; }  // -1 for none
  void SetSelectedIndex(int index);
  Ref<IToggle> SelectedItem() const;
  void SetSelectedItem(const Ref<IToggle>& toggle) { SetSelectedIndex(toggle ? IndexOf(*toggle) : -1); }

  bool IsSelectionRequired() const { return fIsSelectionRequired; }
  void SetIsSelectionRequired(bool value);
  bool IsEnabled() const { return fIsEnabled; }  // a disabled group has no selection
  void SetIsEnabled(bool value);

  Signal<ToggleGroup&> OnChange;  // of the selected index

 private:
  struct Item {
    Ref<IToggle> toggle;
    Connection change;
  };
  int IndexOf(const IToggle& toggle) const;
  void Follow(const IToggle& changed);

  static constexpr int kGone = -2;
  std::vector<Item> fItems;
  int fSelectedIndex = -1;
  bool fIsSelectionRequired = true, fIsEnabled = true, fIsSelecting = false;
};

}  // namespace ui
