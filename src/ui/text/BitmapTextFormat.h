// How a text looks: family, size and style, outline and shadow, colour and alignment.
//
// Texts that agree in all but colour, alignment and spacing share one font.
#pragma once

#include "ui/text/BitmapFont.h"

namespace ui {

class BitmapTextFormat : public Object {
 public:
  explicit BitmapTextFormat(std::string fontName, double size = 12, uint32_t colour = 0xFFFFFF,
                            std::string align = "left", bool isBold = false, bool isItalic = false,
                            std::optional<uint32_t> outlineColour = {}, int shadowId = 0)
      : Size(size),
        Color(colour),
        Align(std::move(align)),
        fFontName(std::move(fontName)),
        fIsBold(isBold),
        fIsItalic(isItalic),
        fOutlineColour(outlineColour),
        fShadowId(shadowId) {}

  double Size;  // whole; what is beyond the point is dropped
  uint32_t Color;
  std::string Align;  // "left", "center", "right"
  double LetterSpacing = 0;

  Ref<BitmapFont> FontOf(double size) const;

  // Shadows for fonts made from now on; 0 is none.
  static void RegisterFontShadow(int id, const platform::Shadow& shadow);

 private:
  const std::string fFontName;
  const bool fIsBold, fIsItalic;
  const std::optional<uint32_t> fOutlineColour;
  const int fShadowId;
};

}  // namespace ui
