// Tells the player's friends on Facebook what was built, hatched and raised. In other networks nobody hears
// of it.
#pragma once

#include "util/util.h"

namespace larch {

using namespace util;

class OpenGraph : public Object {
 public:
  static void Begin();  // once the player's state is there
  void Construct() override;
};

}  // namespace larch
