#include "ui/UIRequirementManager.h"

#include "core/NetConnectivity.h"
#include "ui/button/Button.h"

namespace ui {

using core::NetConnectivity;

UIRequirementManager::Statics& UIRequirementManager::S() {
  Statics& statics = Context::Of<Statics>();
  if (std::exchange(statics.isReady, true)) return statics;
  RegisterRequirement(EUIRequirement::INTERNET, NetConnectivity::IsConnected, NetConnectivity::OnChanged());
  RegisterRequirementHandler<Button>(EUIRequirement::INTERNET,
                                     [](Button& button, bool isMet) { button.SetIsEnabled(isMet); });
  return statics;
}

std::vector<std::string>* UIRequirementManager::IdsOf(const UIControl& control) {
  for (Monitored& monitored : S().controls)
    if (monitored.control.lock().get() == &control) return &monitored.ids;
  return nullptr;
}

void UIRequirementManager::Add(UIControl& control, const std::string& id) {
  std::vector<std::string>* ids = IdsOf(control);
  if (!ids) {
    std::vector<Monitored>& controls = S().controls;
    std::erase_if(controls, [](const Monitored& m) { return m.control.expired(); });
    controls.push_back({RefTo(&control), {}});
    ids = &controls.back().ids;
  }
  if (std::find(ids->begin(), ids->end(), id) == ids->end()) ids->push_back(id);
  Check(control);
}

void UIRequirementManager::Remove(UIControl& control, const std::string& id) {
  if (std::vector<std::string>* ids = IdsOf(control)) std::erase(*ids, id);
}

void UIRequirementManager::RemoveAll(UIControl& control) {
  if (std::vector<std::string>* ids = IdsOf(control)) ids->clear();
}

void UIRequirementManager::Copy(UIControl& source, UIControl& target) {
  const std::vector<std::string>* ids = IdsOf(source);
  if (!ids) return;
  for (const std::string& id : std::vector(*ids)) Add(target, id);
}

bool UIRequirementManager::Check(UIControl& control) {
  const std::vector<std::string>* ids = IdsOf(control);
  if (!ids) return true;
  std::vector<Handler> pleased;
  for (const std::string& id : *ids) {
    const Requirement& requirement = S().requirements[id];
    const auto handler = requirement.handlers.find(TypeOf(control));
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
  std::vector<Ref<UIControl>> affected;
  for (const Monitored& monitored : S().controls)
    if (std::find(monitored.ids.begin(), monitored.ids.end(), id) != monitored.ids.end())
      if (const Ref<UIControl> control = monitored.control.lock()) affected.push_back(control);
  for (const Ref<UIControl>& control : affected)
    Guard(Log::LEVEL_ERROR,
          "HandleOnRequirementStatusChanged, Failed to Check=>" + ClassName(*control) + " for req=" + id +
              ", e=",
          [&] {
            if (!control->isDisposed()) Check(*control);
          });
}

}  // namespace ui
