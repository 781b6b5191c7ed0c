// When the player can't help a friend any more today: thanks, what they have brought, and whether to stay
// there.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class ThanksForVisitingScreen : public Screen {
 protected:
  void Initialize() override;

 private:
  void AddButton(const ui::At& at, Literal caption, Literal style, void (*then)());
};

}  // namespace larch
