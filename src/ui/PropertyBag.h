// Settings for a part of a control, said before the part exists: the control copies them onto it when it
// draws.
//
//   bar->ThumbProperties()->Set(&Button::SetSkin, Look::DOWN, skin);
//   list->ScrollerProperties()->Set(&Scroller::SetScrollPolicy, Axis::HORIZONTAL, "off");
#pragma once

#include <cstring>

#include "ui/UIControl.h"

namespace ui {

class PropertyBag : public Object {
 public:
  PropertyBag() = default;
  explicit PropertyBag(Bag values) : fValues(std::move(values)) {}

  // By the part's own setters; saying one again replaces what it said.
  template <class Part, class R, class V>
  void Set(R (Part::*setter)(V), const std::type_identity_t<std::decay_t<V>>& value) {
    Say(KeyOf(setter), [setter, value](Object& part) {
      if (Part* fitting = dynamic_cast<Part*>(&part)) (fitting->*setter)(value);
    });
  }
  template <class Part, class R, class K, class V>
  void Set(R (Part::*setter)(K, V), std::type_identity_t<K> which,
           const std::type_identity_t<std::decay_t<V>>& value) {
    Say(KeyOf(setter) + std::to_string(int(which)), [setter, which, value](Object& part) {
      if (Part* fitting = dynamic_cast<Part*>(&part)) (fitting->*setter)(which, value);
    });
  }

  // By name, for values that come as data. Names that the part doesn't have are skipped.
  const Bag& Values() const { return fValues; }  // in the order in which the names were first set
  bool Has(std::string_view name) const { return util::Find(fValues, name); }
  Var Get(std::string_view name) const;  // null when there is none
  void Set(std::string_view name, Var value);
  Ref<PropertyBag> Child(std::string_view name);  // a bag within this one, made when it is first asked for
  bool Delete(std::string_view name);

  void CopyTo(Object& part) const;

  Signal<PropertyBag&, const std::string&> OnChange;  // also when the same value is set again

 protected:
  void DoDispose() override;

 private:
  struct Said {
    std::string key;
    std::function<void(Object&)> apply;
  };
  template <class Setter>
  static std::string KeyOf(Setter setter) {
    char bytes[sizeof setter];
    std::memcpy(bytes, &setter, sizeof setter);
    return typeid(Setter).name() + std::string(bytes, sizeof setter);
  }
  void Say(const std::string& key, std::function<void(Object&)> apply);

  Bag fValues;
  std::vector<Said> fSaid;
};

// The place for such a bag in a control, which is marked "styles" whenever a property changes.
class PartProperties {
 public:
  explicit PartProperties(UIControl& owner) : fOwner(owner) {}

  const Ref<PropertyBag>& Get();   // made when it is first asked for
  void Set(Ref<PropertyBag> bag);  // null stands for an empty one
  void CopyTo(Object& part) const;

 private:
  void Hold(Ref<PropertyBag> bag);
  UIControl& fOwner;
  Ref<PropertyBag> fBag;
  Connection fChange;
};

}  // namespace ui
