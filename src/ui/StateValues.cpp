/*
 * Keeps values by state in two maps, one for selected toggles and one for everything else, with a
 * default for each. UpdateValue() asks the target whether it is selected, looks in the matching
 * map and falls back to the defaults.
 */
#include "ui/StateValues.h"

#include "ui/IToggle.h"

namespace ui {

void StateValues::SetValueForState(const Var& value, const std::string& state, bool isSelected) {
  (isSelected ? fSelectedValues : fValues)[state] = value;
}

Var StateValues::GetValueForState(const std::string& state, bool isSelected) const {
  const std::map<std::string, Var>& values = isSelected ? fSelectedValues : fValues;
  const auto found = values.find(state);
  return found == values.end() ? Var() : found->second;
}

Var StateValues::ClearValueForState(const std::string& state, bool isSelected) {
  const Var former = GetValueForState(state, isSelected);
  (isSelected ? fSelectedValues : fValues).erase(state);
  return former;
}

Var StateValues::UpdateValue(const UIControl& target, const std::string& state, const Var&) {
  const IToggle* toggle = dynamic_cast<const IToggle*>(&target);
  // A control that isn't a toggle counts as not selected.
  const bool isSelected = toggle && toggle->IsSelected();
  Var value = GetValueForState(state, isSelected);
  // A selected toggle without a value for "down" gets DefaultSelectedValue here, even if the
  // unselected map has one for "down".
  if (isSelected && !Truthy(value)) value = DefaultSelectedValue;
  return Truthy(value) ? value : DefaultValue;
}

void StateValues::DoDispose() {
  // Everything is moved out of the fields before the first dispose(), so nothing that runs during
  // it finds a disposed value here.
  std::vector<Var> values = {std::exchange(DefaultValue, {}), std::exchange(DefaultSelectedValue, {})};
  for (const auto& [state, value] : std::exchange(fSelectedValues, {})) values.push_back(value);
  for (const auto& [state, value] : std::exchange(fValues, {})) values.push_back(value);
  for (const Var& value : values)
    if (const Ref<Object> object = As<Object>(value)) object->dispose();
}

}  // namespace ui
