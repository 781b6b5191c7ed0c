// The theme engine: styles every control once, when it is added anywhere below a root, which is usually the
// stage. A theme is a subclass that says what each class looks like.
//
//   SetInitializerForClass<Button>([](Button& button) { … });
//   SetInitializerForClass<Button>([](Button& button) { … }, "tab");  // for those with this style name
//   Refine<Button>("tab", [](Button& button) { … });                  // after the base theme's own
//
// Classes count exactly: a subclass gets nothing of its base's.
#pragma once

#include <functional>
#include <map>
#include <typeindex>

#include "ui/UIControl.h"

namespace ui {

class AddedWatcher : public Object {
 public:
  explicit AddedWatcher(Ref<DisplayObject> root) : fRoot(std::move(root)) {}
  void Construct() override;

  // The last one for a class and name wins. Of several names that a control carries, the one that was set
  // first for its class does.
  template <class T, class F>
  void SetInitializerForClass(F initializer, const std::string& styleName = "") {
    SetInitializer(typeid(T), styleName,
                   [initializer](UIControl& control) { initializer(static_cast<T&>(control)); });
  }

  // Null when there is none for exactly that class and name.
  using Initializer = std::function<void(UIControl&)>;
  template <class T>
  Initializer GetInitializerForClass(const std::string& styleName = "") const {
    return GetInitializer(typeid(T), styleName);
  }
  template <class T>
  void ClearInitializerForClass(const std::string& styleName = "") {
    std::erase_if(fEntries[typeid(T)], [&](const Entry& entry) { return entry.styleName == styleName; });
  }

  // Runs after what is registered already, which must be there; "" is the look without a name.
  template <class T, class F>
  void Refine(const std::string& styleName, F initializer) {
    SetInitializer(typeid(T), styleName,
                   [first = Need(typeid(T), styleName), initializer](UIControl& control) {
                     first(control);
                     initializer(static_cast<T&>(control));
                   });
  }
  // Gives a control the look of a name, for initializers that borrow from another one, also from a base
  // class: Style<Button>(checkBox, "button_pink").
  template <class T>
  void Style(std::type_identity_t<T>& control, const std::string& styleName) {
    Need(typeid(T), styleName)(control);
  }

  void ForceStyles(UIControl& control);  // also when it has been styled

 protected:
  virtual void AddObject(DisplayObject& added);  // styles it and what it holds

 private:
  struct Entry {
    std::string styleName;
    Initializer initialize;
  };
  void SetInitializer(std::type_index type, const std::string& styleName, Initializer initializer);
  Initializer GetInitializer(std::type_index type, const std::string& styleName) const;
  Initializer Need(std::type_index type, const std::string& styleName) const;  // throws when there is none
  const Entry* Choose(UIControl& control) const;

  Weak<DisplayObject> fRoot;
  std::map<std::type_index, std::vector<Entry>> fEntries;  // the one without a name last
};

}  // namespace ui
