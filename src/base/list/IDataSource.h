// A value that writes itself into a property of whatever is bound to it: at once, and after every change.
#pragma once

#include "util/util.h"

namespace base {

using namespace util;

class IDataSource {
 public:
  virtual ~IDataSource() = default;
  virtual void AddBindTarget(const Ref<Object>& target,
                             const std::string& property) = 0;  // one property each
  virtual void RemoveBindTarget(const Object& target) = 0;
};

}  // namespace base
