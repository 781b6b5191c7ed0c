// Names of classes in parts, and registered classes by either form of their name: "larch::FeedScreen" or
// "larch.FeedScreen". ClassName() gives the name of an object.
#pragma once

#include "util/util.h"

namespace base {

using namespace util;

struct ClassUtil {
  static std::string longName(const std::string& name);     // larch::FeedScreen
  static std::string pathName(const std::string& name);     // larch.FeedScreen
  static std::string packageName(const std::string& name);  // larch
  static std::string shortName(const std::string& name);    // FeedScreen

  static bool hasClass(const std::string& name) { return FindClass(longName(name)); }
  static const Factory& getClass(const std::string& name);
  static Ref<Object> getInstance(const std::string& name);

  static std::vector<std::string> propertiesList(const Object& object);
};

}  // namespace base
