// Conditions that controls need in order to work, such as a connection. What a class of controls does about
// them is said by handlers, for exactly that class.
//
//   UIRequirementManager::RegisterRequirementHandler<Button>(
//       EUIRequirement::INTERNET, [](Button& button, bool isMet) { button.SetIsEnabled(isMet); });
//
// A control is checked when it gets a requirement, when it is added to the display, and when one of its
// conditions changes.
#pragma once

#include <map>

#include "ui/UIControl.h"

namespace ui {

struct EUIRequirement {
  static constexpr Literal INTERNET = "internet", SOCIAL_NETWORK_REQUESTS = "sn-requests",
                           SOCIAL_NETWORK_PHOTOS = "sn-photos",
                           SOCIAL_NETWORK_RECOMMENDED_LIST = "sn-recommended-list";
};

class UIRequirementManager {
 public:
  static void Add(UIControl& control, const std::string& id);
  static void Remove(UIControl& control, const std::string& id);
  static void Copy(UIControl& source, UIControl& target);
  static void RemoveAll(UIControl& control);

  // Tells the handler of the first unmet requirement, or, when all are met, those of all. Gives whether they
  // are.
  static bool Check(UIControl& control);

  // The toolkit itself knows of the connection; the services above it register what they offer. A requirement
  // that isn't registered is not met.
  static void RegisterRequirement(const std::string& id, std::function<bool()> check) {
    S().requirements[id].check = std::move(check);
  }
  template <class... Args>
  static void RegisterRequirement(const std::string& id, std::function<bool()> check,
                                  Signal<Args...>& change) {
    RegisterRequirement(id, std::move(check));
    S().requirements[id].change = change.add([id] { HandleChange(id); });
  }

  template <class T, class F>
  static void RegisterRequirementHandler(const std::string& id, F handler) {
    S().requirements[id].handlers[typeid(T)] = [handler](UIControl& control, bool isMet) {
      handler(static_cast<T&>(control), isMet);
    };
  }

 private:
  using Handler = std::function<void(UIControl&, bool)>;
  struct Requirement {
    std::function<bool()> check;
    Connection change;
    std::map<std::type_index, Handler> handlers;
    bool isMissed = false;
  };
  struct Statics {
    std::map<std::string, Requirement> requirements;
    std::vector<Weak<UIControl>> controls;  // that need something
    bool isReady = false;
  };
  static Statics& S();
  static void HandleChange(const std::string& id);
};

}  // namespace ui
