// An envelope with the number of requests that wait for the player. It opens them; without any there is none.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class MessagesButtonUI : public ui::UIControl {
 protected:
  void Initialize() override;

 private:
  void Count();
  Ref<Label> fCount;
};

}  // namespace larch
