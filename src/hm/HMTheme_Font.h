// The pet edition's texts.
#pragma once

#include "larch/theme/LarchTheme_Font.h"

namespace hm {

using namespace util;

class HMTheme_Font : public larch::LarchTheme_Font {
 protected:
  void InitializeFonts() override;
  int GetFontSize(Literal font, Literal size) const override;
};

}  // namespace hm
