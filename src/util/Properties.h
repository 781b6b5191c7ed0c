// Properties by name: one table per class, inherited. A class with names of its own overrides Table().
//
//   const Properties& Label::Table() const {
//     static const Properties t = Extend(UIControl::Table(), {Prop("Text", &Label::Text, &Label::SetText)});
//     return t;
//   }
#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "util/Number.h"
#include "util/Var.h"

namespace util {

template <class T>
Var ToVar(const T& value) {
  return Var(value);
}
template <class T>
Var ToVar(const std::optional<T>& value) {
  return value ? ToVar(*value) : Var();
}

template <class T>
Var ToVar(const std::vector<T>& values) {
  Vars all;
  for (const T& value : values) all.push_back(ToVar(value));
  return std::make_shared<Vars>(std::move(all));
}

template <class T>
struct FromVar {
  static constexpr bool kIsKept = std::is_same_v<T, Date> || std::is_same_v<T, Bytes> ||
                                  std::is_same_v<T, Ref<Vars>> || std::is_same_v<T, Ref<Bag>>;
  T operator()(const Var& value) const {
    if constexpr (std::is_same_v<T, Var>) {
      return value;
    } else if constexpr (std::is_same_v<T, bool>) {
      return Truthy(value);
    } else if constexpr (std::is_floating_point_v<T>) {
      return T(ToNumber(value));
    } else if constexpr (std::is_same_v<T, int64_t>) {
      const int64_t* whole = std::get_if<int64_t>(&value);
      return whole ? *whole : ToInt64(ToNumber(value));
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
      return T(ToInt32(ToNumber(value)));
    } else if constexpr (std::is_same_v<T, std::string>) {
      return IsNull(value) ? T() : ToText(value);
    } else {
      static_assert(kIsKept, "no Var turns into this kind: leave the setter out, or let it take another one");
      const T* same = std::get_if<T>(&value);
      return same ? *same : T();
    }
  }
};
template <class T>
struct FromVar<std::optional<T>> {
  std::optional<T> operator()(const Var& value) const {
    return IsNull(value) ? std::nullopt : std::optional<T>(FromVar<T>()(value));
  }
};
template <class T>
struct FromVar<std::vector<T>> {
  std::vector<T> operator()(const Var& value) const {
    std::vector<T> all;
    if (const Ref<Vars>* values = std::get_if<Ref<Vars>>(&value); values && *values)
      for (const Var& one : **values) all.push_back(FromVar<T>()(one));
    return all;
  }
};
template <class T>
requires std::is_base_of_v<Object, T>
struct FromVar<Ref<T>> {
  Ref<T> operator()(const Var& value) const { return As<T>(value); }
};

struct NamedProperty {
  std::string name;
  std::function<Var(const Object&)> get;
  std::function<void(Object&, const Var&)> set;  // empty when it can only be read
};

template <class Getter>
NamedProperty Prop(std::string name, Getter getter) {
  const auto get = [getter]<class C, class V>(V (C::*)() const) {
    return [getter](const Object& o) { return ToVar((dynamic_cast<const C&>(o).*getter)()); };
  };
  return {std::move(name), get(getter), nullptr};
}
template <class Getter, class Setter>
NamedProperty Prop(std::string name, Getter getter, Setter setter) {
  NamedProperty property = Prop(std::move(name), getter);
  const auto set = [setter]<class C, class R, class V>(R (C::*)(V)) {
    return
        [setter](Object& o, const Var& v) { (dynamic_cast<C&>(o).*setter)(FromVar<std::decay_t<V>>()(v)); };
  };
  property.set = set(setter);
  return property;
}

// For a getter and a setter that serve several names, told apart by their first argument.
template <class C, class Key, class V, class D, class R, class W>
NamedProperty Prop(std::string name, V (C::*getter)(Key) const, R (D::*setter)(Key, W),
                   std::type_identity_t<Key> key) {
  return {
      std::move(name), [=](const Object& o) { return ToVar((dynamic_cast<const C&>(o).*getter)(key)); },
      [=](Object& o, const Var& v) { (dynamic_cast<D&>(o).*setter)(key, FromVar<std::decay_t<W>>()(v)); }};
}

class Properties {
 public:
  Properties() = default;
  const NamedProperty* Find(std::string_view name) const {
    const auto found = fByName.find(name);
    return found == fByName.end() ? nullptr : &found->second;
  }
  const std::map<std::string, NamedProperty, std::less<>>& All() const { return fByName; }

 private:
  friend Properties Extend(const Properties&, std::initializer_list<NamedProperty>);
  std::map<std::string, NamedProperty, std::less<>> fByName;
};

Properties Extend(const Properties& base, std::initializer_list<NamedProperty> own);

Var GetProperty(const Object& object, std::string_view name);               // null for an unknown name
bool SetProperty(Object& object, std::string_view name, const Var& value);  // false for an unknown name
void SetProperties(Object& object, const Bag& values);                      // skips unknown names

}  // namespace util
