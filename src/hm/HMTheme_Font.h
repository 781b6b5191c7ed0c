// The pet edition's texts: as their names say, on panels of cream.
#pragma once

#include "core/SystemCore.h"
#include "larch/theme/LarchTheme_Font.h"

namespace hm {

class HMTheme_Font : public larch::LarchTheme_Font {
 protected:
  // The rims are blue in a page, where texts are small, and black on devices.
  Ink InkOf(const Ink& nominal) const override {
    if (nominal.stroke != SKY) return nominal;
    return {nominal.colour, core::SystemCore::IsMobile() ? COLOR_BLACK : COLOR_LIGHT_BLUE};
  }
};

}  // namespace hm
