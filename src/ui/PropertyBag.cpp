/*
 * Collects settings by name and by setter, and replays them on a part in CopyTo(). Each change is
 * dispatched through OnChange, by which PartProperties marks its control for drawing.
 */
#include "ui/PropertyBag.h"

namespace ui {

Var PropertyBag::Get(std::string_view name) const {
  const Var* value = util::Find(fValues, name);
  return value ? *value : Var();
}

void PropertyBag::Set(std::string_view name, Var value) {
  Put(fValues, name, std::move(value));
  OnChange.dispatch(*this, std::string(name));
}

Ref<PropertyBag> PropertyBag::Child(std::string_view name) {
  // A value of another kind under this name is replaced by the new bag.
  if (!As<PropertyBag>(Get(name))) Set(name, Ref<Object>(Make<PropertyBag>()));
  return As<PropertyBag>(Get(name));
}

bool PropertyBag::Delete(std::string_view name) {
  // Copied first, since `name` may point into the very key that is erased, and the listeners still
  // need it.
  const std::string deleted(name);
  if (std::erase_if(fValues, [&](const auto& one) { return one.first == deleted; }) == 0) return false;
  OnChange.dispatch(*this, deleted);
  return true;
}

void PropertyBag::Say(const std::string& key, std::function<void(Object&)> apply) {
  const auto same = std::find_if(fSaid.begin(), fSaid.end(), [&](const Said& s) { return s.key == key; });
  // A repeated setter keeps its first place in the order and only gets the new value.
  if (same == fSaid.end())
    fSaid.push_back({key, std::move(apply)});
  else
    same->apply = std::move(apply);
  OnChange.dispatch(*this, "");
}

void PropertyBag::CopyTo(Object& part) const {
  SetProperties(part, fValues);
  // Setters run after the named values, so they win where both touch the same property.
  for (const Said& said : fSaid) said.apply(part);
}

void PropertyBag::DoDispose() {
  OnChange.removeAll();
  fValues.clear();
  fSaid.clear();
}

const Ref<PropertyBag>& PartProperties::Get() {
  // No Invalidate() is needed here, as a new bag is empty.
  if (!fBag) Hold(Make<PropertyBag>());
  return fBag;
}

void PartProperties::Set(Ref<PropertyBag> bag) {
  if (bag && bag == fBag) return;
  Hold(bag ? std::move(bag) : Make<PropertyBag>());
  fOwner.Invalidate("styles");
}

void PartProperties::Hold(Ref<PropertyBag> bag) {
  fBag = std::move(bag);
  fChange = fBag->OnChange.add([this] { fOwner.Invalidate("styles"); });
}

void PartProperties::CopyTo(Object& part) const {
  if (fBag) fBag->CopyTo(part);
}

}  // namespace ui
