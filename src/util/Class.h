// Classes as values: their names, makers that can be compared, and making by name.
#pragma once

#include <functional>
#include <string>
#include <typeindex>
#include <typeinfo>

#include "util/Object.h"

namespace util {

std::string Demangled(const char* symbol);    // as it is written in the source
std::string ClassName(std::type_index type);  // "larch::FeedScreen"
template <class T>
std::string ClassName() {
  return ClassName(std::type_index(typeid(T)));
}
template <class T>
requires std::is_polymorphic_v<T> std::string ClassName(const T& object) {
  return ClassName(std::type_index(typeid(object)));
}

template <class T>
std::type_index TypeOf(const T& object) {  // exact: a subclass never equals its base
  return typeid(object);
}

// Makes objects of one class. Class<T>() equals itself; a function of one's own is always another maker.
struct Factory {
  std::type_index id = typeid(void);
  std::function<Ref<Object>()> make;
  bool isClass = false;

  explicit operator bool() const { return bool(make); }
  friend bool operator==(const Factory& a, const Factory& b) {
    return (a.isClass && b.isClass && a.id == b.id) || (!a && !b);
  }
};

template <class T>
Factory Class() {
  return {typeid(T), [] { return Ref<Object>(Make<T>()); }, true};
}

// The classes that are made by name, filled by main().
void RegisterClass(const Factory& factory);
template <class T>
void Register() {
  RegisterClass(Class<T>());
}
const Factory* FindClass(const std::string& name);
Ref<Object> MakeByName(const std::string& name);  // throws for an unknown name

}  // namespace util
