// The quests that are open, a row each. A row opens what its quest asks for, or gives what it promised.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class QuestsScreen : public Screen {
 protected:
  void Initialize() override;
  void Draw() override;

 private:
  Ref<List> fQuests;
};

}  // namespace larch
