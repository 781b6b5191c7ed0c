// The four small buttons at the right end of the header, in a page: zoom out and in, full screen, options.
#pragma once

#include "ui/button/CheckBox.h"

namespace larch {

using namespace util;

class Options : public ui::UIControl {
 public:
  void Construct() override;

 protected:
  void Initialize() override;

 private:
  template <class T>
  Ref<T> AddSquare(Literal icon, double x);
  void SwitchFullScreen();
  void FollowWindow();  // the player may leave full screen by a key, and pages may refuse it

  Ref<ui::CheckBox> fFullScreen;
};

}  // namespace larch
