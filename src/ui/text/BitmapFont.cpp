#include "ui/text/BitmapFont.h"

#include "platform/display/Display.h"

namespace ui {

using platform::Bitmap, platform::Rect, platform::Shadow, platform::Typeface;

BitmapFont::BitmapFont(const std::string& family, int size, bool isBold, bool isItalic,
                       std::vector<Shadow> shadows)
    : fName(family),
      fSize(size),
      fFace(platform::Fonts::Current().typeface(family, int(RoundHalfUp(size * fDensity)), isBold, isItalic)),
      fShadows(std::move(shadows)) {
  for (Shadow& shadow : fShadows)
    for (double* length : {&shadow.distance, &shadow.blurX, &shadow.blurY}) *length *= fDensity;
}

double BitmapFont::PixelsPerUnit() {
  const platform::Display& display = platform::Display::Current();
  return display.stage() ? display.contentScaleFactor() : 1;
}

const BitmapGlyph* BitmapFont::Glyph(char32_t character) {
  const auto [place, isNew] = fGlyphs.try_emplace(character);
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
  BitmapGlyph glyph{nullptr, {}, drawn.advance / fDensity};
  const std::vector<uint32_t>& pixels = drawn.bitmap->pixels();
  if (std::all_of(pixels.begin(), pixels.end(), [](uint32_t pixel) { return pixel >> 24 == 0; }))
    return glyph;

  const Rect plain = {0, 0, double(drawn.bitmap->width()), double(drawn.bitmap->height())};
  Rect room = plain;
  for (const Shadow& shadow : fShadows) room = room.united(shadow.reach(room));
  Bitmap picture(int(room.width), int(room.height), 0xFFFFFF);
  picture.copyPixels(*drawn.bitmap, plain, int(-room.x), int(-room.y));
  for (const Shadow& shadow : fShadows) shadow.castBy(picture);
  glyph.texture = GlyphSheet::Current().Add(picture);
  glyph.place = {(drawn.left + room.x) / fDensity, (drawn.top + room.y) / fDensity, room.width / fDensity,
                 room.height / fDensity};
  return glyph;
}

}  // namespace ui
