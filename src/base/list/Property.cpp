#include "base/list/Property.h"

namespace base {

static size_t Index(const std::string& name) {
  if (name.find_first_not_of("0123456789") == std::string::npos) return size_t(LeadingInt(name));
  throw std::invalid_argument("A list has no " + name);
}

static Var Member(const Var& object, const std::string& name) {
  if (IsNull(object)) throw NullError("null has no property " + name);
  if (std::holds_alternative<Ref<Vars>>(object)) return Item(object, Index(name));
  return Field(object, name);
}

static void SetMember(const Var& object, const std::string& name, const Var& value) {
  if (IsNull(object)) throw NullError("null has no property " + name);
  if (const Ref<Bag>* bag = std::get_if<Ref<Bag>>(&object)) return Put(**bag, name, value);
  if (const Ref<Vars>* list = std::get_if<Ref<Vars>>(&object)) {
    (*list)->at(Index(name)) = value;
    return;
  }
  const Ref<Object>* owner = std::get_if<Ref<Object>>(&object);
  if (!owner || !SetProperty(**owner, name, value))
    throw std::invalid_argument("Cannot set " + name + " of " + ToText(object));
}

Property::Property(std::string path) : fName(std::move(path)) {
  constexpr std::string_view cuts = ".|[(*)]";
  for (size_t from = 0; (from = fName.find_first_not_of(cuts, from)) != std::string::npos;) {
    const size_t to = std::min(fName.find_first_of(cuts, from), fName.size());
    fSteps.push_back(fName.substr(from, to - from));
    from = to;
  }
  if (fSteps.empty()) fSteps.push_back(fName);
}

using PropertyCache = std::map<std::string, Ref<Property>>;

Ref<Property> Property::Of(const std::string& path) {
  Ref<Property>& property = Context::Of<PropertyCache>()[path];
  if (!property) property = Make<Property>(path);
  return property;
}

void Property::ClearCache() { Context::Of<PropertyCache>().clear(); }

namespace {
struct ValueProxy : IValueProxy {
  Var GetValue(const Var& object, const std::string& path) const override {
    return Property::Of(path)->GetValue(object);
  }
  void SetValue(const Var& object, const std::string& path, const Var& value) const override {
    Property::Of(path)->SetValue(object, value);
  }
  Var Of(const Var& object) const override { return object; }
};
}  // namespace

const IValueProxy& Property::Proxy() { return Context::Of<ValueProxy>(); }

Var Property::GetValue(const Var& object) const {
  if (IsNull(object)) return nullptr;
  Var value = object;
  for (const std::string& name : fSteps) value = Member(value, name);
  return value;
}

void Property::Set(const Var& object, size_t step, const Var& value) const {
  const std::string& name = fSteps[step];
  if (step + 1 == fSteps.size()) return SetMember(object, name, value);
  const Var child = Member(object, name);
  Set(child, step + 1, value);
  try {
    SetMember(object, name, child);
  } catch (const std::exception&) {  // one that can only be read was no copy
  }
}

void Property::DeleteValue(const Var& object) const {
  Var owner = object;
  for (size_t step = 0; step + 1 < fSteps.size(); ++step) owner = Member(owner, fSteps[step]);
  if (const Ref<Bag>* bag = std::get_if<Ref<Bag>>(&owner))
    std::erase_if(**bag, [&](const auto& entry) { return entry.first == fSteps.back(); });
  else
    SetMember(owner, fSteps.back(), nullptr);
}

}  // namespace base
