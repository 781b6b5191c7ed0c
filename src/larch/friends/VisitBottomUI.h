// The bar of a visit: whose world this is, how often the player can still help there, and the way home.
#pragma once

#include "larch/theme/ScreenWords.h"

namespace larch {

class VisitBottomUI : public ui::UIControl {
 public:
  void Construct() override;

 protected:
  void Initialize() override;
  void Draw() override;

 private:
  Ref<Label> fName;
  std::vector<Ref<DisplayObject>> fLeaves;  // one for each help
};

}  // namespace larch
