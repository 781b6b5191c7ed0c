/*
 * Draws characters on first request and keeps the results. Glyph() looks in the map and calls
 * Draw() for a new character; Draw() takes the typeface's picture, casts the shadows on it and
 * stores it in the shared glyph sheet.
 */
#include "ui/BitmapFont.h"

namespace ui {

using platform::Bitmap, platform::Rect, platform::Shadow, platform::Typeface;

BitmapFont::BitmapFont(const std::string& family, int size, bool isBold, bool isItalic,
                       std::vector<Shadow> shadows)
    : fName(family),
      fFace(platform::Fonts::Current().typeface(family, size, isBold, isItalic)),
      fShadows(std::move(shadows)) {}

const BitmapGlyph* BitmapFont::Glyph(char32_t character) {
  const auto [place, isNew] = fGlyphs.try_emplace(character);
  // A character that can't be drawn stays in the map as an empty entry, so it is looked for and
  // reported once.
  if (isNew && !(place->second = Draw(character))) {
    std::string text = "Missing character ";
    AppendUtf8(text, character);
    Machine::Current().debugLine(text + "(charId=" + std::to_string(uint32_t(character)) + ") in font " +
                                 fName + ".");
  }
  return place->second ? &*place->second : nullptr;
}

std::optional<BitmapGlyph> BitmapFont::Draw(char32_t character) const {
  const Typeface::Picture drawn = fFace->picture(character);
  if (!drawn.bitmap) return std::nullopt;
  BitmapGlyph glyph{nullptr, double(drawn.left), double(drawn.top), double(drawn.advance)};
  const std::vector<uint32_t>& pixels = drawn.bitmap->pixels();
  // A wholly transparent picture keeps its advance but takes no place in the sheet.
  if (std::all_of(pixels.begin(), pixels.end(), [](uint32_t pixel) { return pixel >> 24 == 0; }))
    return glyph;

  const Rect plain = {0, 0, double(drawn.bitmap->width()), double(drawn.bitmap->height())};
  Rect room = plain;
  for (const Shadow& shadow : fShadows) room = room.united(shadow.reach(room));
  Bitmap picture(int(room.width), int(room.height), 0xFFFFFF);
  picture.copyPixels(*drawn.bitmap, plain, int(-room.x), int(-room.y));
  for (const Shadow& shadow : fShadows) shadow.castBy(picture);
  glyph.texture = GlyphSheet::Current().Add(picture);
  // Where the shadows widen the room to x = -2, the character sits 2 pixels inside the picture, so
  // the offset goes back by 2.
  glyph.xOffset += room.x;
  glyph.yOffset += room.y;
  return glyph;
}

}  // namespace ui
