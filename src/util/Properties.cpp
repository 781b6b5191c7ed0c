#include "util/Properties.h"

namespace util {

Properties Extend(const Properties& base, std::initializer_list<NamedProperty> own) {
  Properties all = base;
  for (const NamedProperty& property : own) all.fByName.insert_or_assign(property.name, property);
  return all;
}

Var GetProperty(const Object& object, std::string_view name) {
  const NamedProperty* property = object.Table().Find(name);
  return property ? property->get(object) : Var();
}

bool SetProperty(Object& object, std::string_view name, const Var& value) {
  const NamedProperty* property = object.Table().Find(name);
  if (!property || !property->set) return false;
  property->set(object, value);
  return true;
}

void SetProperties(Object& object, const Bag& values) {
  for (const auto& [name, value] : values) SetProperty(object, name, value);
}

}  // namespace util
