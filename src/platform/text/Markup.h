// Texts with coloured parts: "<font color='#FF0000'>late</font>". Other tags are left out.
#pragma once

#include "platform/text/TextLayout.h"

namespace platform {

struct ColouredText {
  std::u16string text;
  std::vector<TextLayout::Colour> colours;
};

ColouredText ReadMarkup(std::string_view markup, uint32_t colour);

}  // namespace platform
