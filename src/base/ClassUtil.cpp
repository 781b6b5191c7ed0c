#include "base/ClassUtil.h"

namespace base {

static std::string Joined(const std::string& name, std::string_view separator) {
  std::string joined;
  for (size_t at = 0, end; at < name.size(); at = name.find_first_not_of(":.", end)) {
    end = std::min(name.find_first_of(":.", at), name.size());
    joined.append(joined.empty() ? "" : separator).append(name, at, end - at);
  }
  return joined;
}

std::string ClassUtil::longName(const std::string& name) { return Joined(name, "::"); }
std::string ClassUtil::pathName(const std::string& name) { return Joined(name, "."); }
std::string ClassUtil::shortName(const std::string& name) { return name.substr(name.find_last_of(":.") + 1); }

std::string ClassUtil::packageName(const std::string& name) {
  const std::string full = longName(name);
  const size_t end = full.rfind("::");
  return end == std::string::npos ? "" : full.substr(0, end);
}

const Factory& ClassUtil::getClass(const std::string& name) {
  if (const Factory* factory = FindClass(longName(name))) return *factory;
  throw std::logic_error("Cannot find class with qualified class name: \"" + longName(name) + "\"");
}

Ref<Object> ClassUtil::getInstance(const std::string& name) {
  try {
    return getClass(name).make();
  } catch (const std::exception&) {
    throw std::logic_error("Cannot create class with qualified class name: \"" + longName(name) + "\"");
  }
}

std::vector<std::string> ClassUtil::propertiesList(const Object& object) {
  std::vector<std::string> names;
  for (const auto& [name, property] : object.Table().All()) names.push_back(name);
  return names;
}

}  // namespace base
