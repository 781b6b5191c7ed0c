// Skins as a theme names them: textures, sets of slices and colours. The control gets a display object of the
// right kind, the one that it shows already where that will do. Values of other kinds need a handler:
//
//   skins->SetValueHandler<Portrait>([](const Var& value, const Ref<DisplayObject>& present) { … });
#pragma once

#include <functional>
#include <map>
#include <typeindex>

#include "ui/StateValues.h"

namespace ui {

class StateSkins : public StateValues {
 public:
  Bag DisplayObjectProperties;  // set on the display object at every change of state

  // For values of exactly this class, also instead of the usual way.
  using Handler = std::function<Ref<DisplayObject>(const Var& value, const Ref<DisplayObject>& present)>;
  template <class T>
  void SetValueHandler(Handler handler) {
    fHandlers[typeid(T)] = std::move(handler);
  }
  template <class T>
  Handler GetValueHandler() const {
    const auto found = fHandlers.find(typeid(T));
    return found == fHandlers.end() ? nullptr : found->second;
  }
  template <class T>
  void ClearValueHandler() {
    fHandlers.erase(typeid(T));
  }

  void SetValueForState(const Var& value, const std::string& state, bool isSelected = false) override;
  Var UpdateValue(const UIControl& target, const std::string& state, const Var& present = {}) override;

 private:
  Ref<DisplayObject> SkinOf(const Var& value, const Ref<DisplayObject>& present) const;  // null for none

  std::map<std::type_index, Handler> fHandlers;
};

}  // namespace ui
