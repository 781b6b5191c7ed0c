// A font as pictures of its characters, each drawn once, with its outline and shadow. Any number of text
// formats share one.
#pragma once

#include <map>

#include "platform/data/BitmapFilter.h"
#include "platform/text/Typeface.h"
#include "ui/GlyphSheet.h"

namespace ui {

struct BitmapGlyph {
  Ref<platform::Texture> texture;                 // null for blanks
  double xOffset = 0, yOffset = 0, xAdvance = 0;  // from the pen at the top of the line
};

class BitmapFont : public Object {
 public:
  BitmapFont(const std::string& family, int size, bool isBold, bool isItalic,
             std::vector<platform::Shadow> shadows);

  const std::string& Name() const { return fName; }
  int Size() const { return fFace->size(); }  // a line is as high
  double Baseline() const { return fFace->labelBaseline(); }

  const BitmapGlyph* Glyph(char32_t character);  // null when no font has it

 private:
  std::optional<BitmapGlyph> Draw(char32_t character) const;

  std::string fName;
  Ref<platform::Typeface> fFace;
  std::vector<platform::Shadow> fShadows;  // the last one lies lowest
  std::map<char32_t, std::optional<BitmapGlyph>> fGlyphs;
};

}  // namespace ui
