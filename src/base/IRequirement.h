// Something that must have loaded before it is used.
#pragma once

#include "util/util.h"

namespace base {

using namespace util;

class IRequirement {
 public:
  virtual ~IRequirement() = default;
  virtual bool IsRequirementInit() const = 0;
  Signal<IRequirement&> OnRequiredInit;  // nothing dispatches it yet
};

}  // namespace base
