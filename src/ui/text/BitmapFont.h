// A font as pictures of its characters, each drawn once, with its outline and shadow. Any number of text
// formats share one.
//
// Lengths are stage units. The pictures have the pixels of the screen, so that texts are sharp where a unit
// is not a pixel.
#pragma once

#include <map>

#include "platform/data/BitmapFilter.h"
#include "platform/text/Typeface.h"
#include "ui/text/GlyphSheet.h"

namespace ui {

struct BitmapGlyph {
  Ref<platform::Texture> texture;  // null for blanks
  platform::Rect place;            // from the pen at the top of the line
  double xAdvance = 0;
};

class BitmapFont : public Object {
 public:
  BitmapFont(const std::string& family, int size, bool isBold, bool isItalic,
             std::vector<platform::Shadow> shadows);
  static double PixelsPerUnit();

  const std::string& Name() const { return fName; }
  int Size() const { return fSize; }  // a line is as high
  double Baseline() const { return fFace->labelBaseline() / fDensity; }
  double OnPixel(double units) const { return RoundHalfUp(units * fDensity) / fDensity; }

  const BitmapGlyph* Glyph(char32_t character);  // null when no font has it

 private:
  std::optional<BitmapGlyph> Draw(char32_t character) const;

  const std::string fName;
  const int fSize;
  const double fDensity = PixelsPerUnit();
  Ref<platform::Typeface> fFace;
  std::vector<platform::Shadow> fShadows;  // the last one lies lowest
  std::map<char32_t, std::optional<BitmapGlyph>> fGlyphs;
};

}  // namespace ui
