// A value of any kind: what remote calls, JSON, property bags and list items carry. Where two or three
// kinds are possible a std::variant or an overload says more.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "util/Bytes.h"
#include "util/Date.h"
#include "util/Object.h"

namespace util {

struct Var;
using Vars = std::vector<Var>;
using Bag = std::vector<std::pair<std::string, Var>>;  // in order of insertion

struct Var : std::variant<std::monostate, bool, int64_t, double, std::string, Date, Bytes, Ref<Vars>,
                          Ref<Bag>, Ref<Object>> {
  using variant::variant;
  Var() = default;
  Var(std::nullptr_t) {}
  Var(size_t n) : variant(int64_t(n)) {}  // without it, v.size() fits in the browser only
  Var(std::string_view s) : variant(std::string(s)) {}

  // By value, objects by identity; 5 equals 5.0, and an empty Ref equals null.
  friend bool operator==(const Var& a, const Var& b);
};

bool IsNull(const Var& value);
bool Truthy(const Var& value);                // false for null, false, 0, NaN and ""
bool LooseEqual(const Var& a, const Var& b);  // also takes 1, "1" and true as equal
double ToNumber(const Var& value);            // null is 0; a text that is no number is NaN
std::string ToText(const Var& value);         // null is "null"
template <class T>
requires std::is_base_of_v<Object, T> std::string ToText(const Ref<T>& object) {
  return ToText(Var(Ref<Object>(object)));
}

// A member of a bag or of a property table, an item of a list by its number; null when there is none.
Var Field(const Var& value, std::string_view name);
Var Item(const Var& list, size_t index);
const Var* Find(const Bag& bag, std::string_view name);
void Put(Bag& bag, std::string_view name, Var value);  // replaces in place

template <class T>
Ref<T> As(const Var& value) {
  const Ref<Object>* object = std::get_if<Ref<Object>>(&value);
  return object ? As<T>(*object) : nullptr;
}

}  // namespace util
