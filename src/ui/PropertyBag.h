// Properties for a part of a control, set before the part exists: the control copies them onto it when it
// draws.
//
//   button.DefaultLabelProperties()->Set("WordWarp", true);
#pragma once

#include "ui/UIControl.h"

namespace ui {

class PropertyBag : public Object {
 public:
  PropertyBag() = default;
  explicit PropertyBag(Bag values) : fValues(std::move(values)) {}

  const Bag& Values() const { return fValues; }  // in the order in which the names were first set
  bool Has(std::string_view name) const { return util::Find(fValues, name); }
  Var Get(std::string_view name) const;  // null when there is none
  void Set(std::string_view name, Var value);
  bool Delete(std::string_view name);

  // Names that the part doesn't have are skipped.
  void CopyTo(Object& part) const { SetProperties(part, fValues); }

  Signal<PropertyBag&, const std::string&> OnChange;  // also when the same value is set again

 protected:
  void DoDispose() override;

 private:
  Bag fValues;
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
