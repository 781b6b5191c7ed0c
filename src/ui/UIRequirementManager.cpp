/*
 * Keeps, for each requirement, a test and the handlers by class, and a weak list of the controls
 * that need something. Add puts a requirement on the control and checks it at once; a change
 * signal leads to HandleChange, which checks the controls with that requirement again. The ids
 * themselves are stored in the control.
 */
#include "ui/UIRequirementManager.h"

#include "core/NetConnectivity.h"
#include "ui/button/Button.h"

namespace ui {

using core::NetConnectivity;

UIRequirementManager::Statics& UIRequirementManager::S() {
  Statics& statics = Context::Of<Statics>();
  // The flag is set before the registrations, because they call S() themselves and would otherwise
  // recurse without end.
  if (std::exchange(statics.isReady, true)) return statics;
  RegisterRequirement(EUIRequirement::INTERNET, NetConnectivity::IsConnected, NetConnectivity::OnChanged());
  RegisterRequirementHandler<Button>(EUIRequirement::INTERNET,
                                     [](Button& button, bool isMet) { button.SetIsEnabled(isMet); });
  return statics;
}

void UIRequirementManager::Add(UIControl& control, const std::string& id) {
  std::vector<std::string>& ids = control.fRequirements;
  // A control enters the list with its first requirement only, so it stands there once; expired
  // entries are swept out on that occasion.
  if (ids.empty()) {
    std::erase_if(S().controls, [](const Weak<UIControl>& c) { return c.expired(); });
    S().controls.push_back(RefTo(&control));
  }
  if (std::find(ids.begin(), ids.end(), id) == ids.end()) ids.push_back(id);
  Check(control);
}

void UIRequirementManager::Remove(UIControl& control, const std::string& id) {
  if (std::erase(control.fRequirements, id) > 0 && control.fRequirements.empty())
    std::erase_if(S().controls, [&](const Weak<UIControl>& c) { return c.lock().get() == &control; });
}

void UIRequirementManager::RemoveAll(UIControl& control) {
  // A copy is walked, as Remove() shortens the control's own list.
  for (const std::string& id : std::vector(control.fRequirements)) Remove(control, id);
}

void UIRequirementManager::Copy(UIControl& source, UIControl& target) {
  for (const std::string& id : std::vector(source.fRequirements)) Add(target, id);
}

bool UIRequirementManager::Check(UIControl& control) {
  if (control.fRequirements.empty()) return true;
  // Handlers wait here until the whole list is through, so none hears true while a later
  // requirement is unmet. None runs while the loop goes on either, so a handler may change the
  // control's requirements.
  std::vector<Handler> pleased;
  for (const std::string& id : control.fRequirements) {
    // An unknown id gets an empty entry here, whose isMissed limits the warning to one.
    Requirement& requirement = S().requirements[id];
    if (!requirement.check && !std::exchange(requirement.isMissed, true))
      Log::Warn("Nobody has registered the requirement " + id + " of " + ClassName(control));
    const auto handler = requirement.handlers.find(TypeOf(control));
    // Without a handler for exactly this class, the requirement is passed over and doesn't make
    // the result false.
    if (handler == requirement.handlers.end()) continue;
    if (!requirement.check || !requirement.check()) {
      Handler(handler->second)(control, false);
      return false;
    }
    pleased.push_back(handler->second);
  }
  for (const Handler& handler : pleased) handler(control, true);
  return true;
}

void UIRequirementManager::HandleChange(const std::string& id) {
  // Collected first, since handlers may change the list of controls. The references keep the
  // controls alive, but an earlier handler may still have disposed of one, hence the test below.
  std::vector<Ref<UIControl>> affected;
  for (const Weak<UIControl>& monitored : S().controls) {
    const Ref<UIControl> control = monitored.lock();
    if (!control) continue;
    const std::vector<std::string>& ids = control->fRequirements;
    if (std::find(ids.begin(), ids.end(), id) != ids.end()) affected.push_back(control);
  }
  for (const Ref<UIControl>& control : affected)
    Guard(Log::LEVEL_ERROR,
          "HandleOnRequirementStatusChanged, Failed to Check=>" + ClassName(*control) + " for req=" + id +
              ", e=",
          [&] {
            if (!control->isDisposed()) Check(*control);
          });
}

}  // namespace ui
