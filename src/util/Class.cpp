#include "util/Class.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>

#include "util/Context.h"

namespace util {

std::string Demangled(const char* symbol) {
  int status = 0;
  char* plain = abi::__cxa_demangle(symbol, nullptr, nullptr, &status);
  const std::string name = plain ? plain : symbol;
  std::free(plain);
  return name;
}

std::string ClassName(std::type_index type) { return Demangled(type.name()); }

struct RegisteredClasses {
  std::map<std::string, Factory> byName;
};

void RegisterClass(const Factory& factory) {
  Context::Of<RegisteredClasses>().byName.insert_or_assign(ClassName(factory.id), factory);
}

const Factory* FindClass(const std::string& name) {
  const auto& classes = Context::Of<RegisteredClasses>().byName;
  const auto found = classes.find(name);
  return found == classes.end() ? nullptr : &found->second;
}

Ref<Object> MakeByName(const std::string& name) {
  const Factory* factory = FindClass(name);
  if (!factory) throw std::invalid_argument("Class " + name + " could not be found");
  return factory->make();
}

}  // namespace util
