// The market's menu on a device: six tiles, each of which leads to one kind of goods.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class MobileMarketScreen : public Screen {
 protected:
  void Initialize() override;
};

}  // namespace larch
