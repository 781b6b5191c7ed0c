#include "util/Var.h"

#include "util/Class.h"
#include "util/Number.h"
#include "util/Properties.h"
#include "util/Text.h"

namespace util {

bool IsNull(const Var& value) {
  return std::visit(
      [](const auto& v) {
        if constexpr (requires { v.use_count(); })
          return v.get() == nullptr;
        else
          return std::is_same_v<std::decay_t<decltype(v)>, std::monostate>;
      },
      value);
}

static bool IsNumber(const Var& v) {
  return std::holds_alternative<int64_t>(v) || std::holds_alternative<double>(v);
}

bool operator==(const Var& a, const Var& b) {
  if (IsNull(a) || IsNull(b)) return IsNull(a) && IsNull(b);
  if (a.index() != b.index()) return IsNumber(a) && IsNumber(b) && ToNumber(a) == ToNumber(b);
  return std::visit(
      [&b](const auto& v) {
        using T = std::decay_t<decltype(v)>;
        return v == std::get<T>(b);
      },
      a);
}

bool Truthy(const Var& value) {
  if (IsNull(value)) return false;
  if (const bool* b = std::get_if<bool>(&value)) return *b;
  if (const std::string* s = std::get_if<std::string>(&value)) return !s->empty();
  if (!IsNumber(value)) return true;
  const double n = ToNumber(value);
  return n != 0 && !std::isnan(n);
}

struct NumberReader {
  double operator()(std::monostate) const { return 0; }
  double operator()(bool b) const { return b; }
  double operator()(int64_t n) const { return double(n); }
  double operator()(double n) const { return n; }
  double operator()(Date d) const { return double(d.ms); }
  double operator()(const std::string& s) const { return WholeReal(s).value_or(NAN); }
  double operator()(const Bytes&) const { return NAN; }
  template <class T>
  double operator()(const Ref<T>& r) const {
    return r.get() ? NAN : 0;
  }
};

double ToNumber(const Var& value) { return std::visit(NumberReader(), value); }

bool LooseEqual(const Var& a, const Var& b) {
  if (a == b) return true;
  if (IsNull(a) || IsNull(b) || a.index() == b.index()) return false;
  return ToNumber(a) == ToNumber(b);
}

std::string ToText(const Var& value) {
  struct Writer {
    std::string operator()(std::monostate) const { return "null"; }
    std::string operator()(bool b) const { return b ? "true" : "false"; }
    std::string operator()(int64_t n) const { return std::to_string(n); }
    std::string operator()(double n) const { return NumberText(n); }
    std::string operator()(const std::string& s) const { return s; }
    std::string operator()(Date d) const { return std::to_string(d.ms); }
    std::string operator()(const Bytes& b) const { return std::string(b.Text()); }
    std::string operator()(const Ref<Vars>& list) const {
      if (!list.get()) return "null";
      std::string text;
      for (const Var& item : *list) text += "," + (IsNull(item) ? "" : ToText(item));
      return text.empty() ? text : text.substr(1);
    }
    std::string operator()(const Ref<Bag>& bag) const { return bag.get() ? "[object]" : "null"; }
    std::string operator()(const Ref<Object>& object) const {
      return object.get() ? "[object " + ClassName(*object) + "]" : "null";
    }
  };
  return std::visit(Writer(), value);
}

const Var* Find(const Bag& bag, std::string_view name) {
  for (const auto& [key, value] : bag)
    if (key == name) return &value;
  return nullptr;
}

void Put(Bag& bag, std::string_view name, Var value) {
  if (const Var* present = Find(bag, name))
    const_cast<Var&>(*present) = std::move(value);
  else
    bag.emplace_back(std::string(name), std::move(value));
}

Var Field(const Var& value, std::string_view name) {
  if (IsNull(value)) return nullptr;
  if (const Ref<Object>* object = std::get_if<Ref<Object>>(&value)) return GetProperty(**object, name);
  const Ref<Bag>* bag = std::get_if<Ref<Bag>>(&value);
  const Var* found = bag ? Find(**bag, name) : nullptr;
  return found ? *found : Var();
}

Var Item(const Var& value, size_t index) {
  const Ref<Vars>* list = std::get_if<Ref<Vars>>(&value);
  return list && list->get() && index < (*list)->size() ? (**list)[index] : Var();
}

}  // namespace util
