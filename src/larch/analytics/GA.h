// Statistics of the page itself, for editions that want them. An operator's own tracker derives from this
// one, which counts nothing.
#pragma once

#include <cmath>

#include "util/util.h"

namespace larch {

using namespace util;

class GA : public Single<GA> {
 public:
  static constexpr Literal CATEGORY_TUTORIAL = "Tutorial", CATEGORY_BUILD = "Build", CATEGORY_UNIT = "Unit",
                           CATEGORY_TASKS = "Tasks";

  virtual void TrackPageView(const std::string& /*page*/) {}
  virtual void TrackEvent(const std::string& /*category*/, const std::string& /*action*/,
                          const std::string& /*label*/ = "", double /*value*/ = NAN) {}
};

}  // namespace larch
