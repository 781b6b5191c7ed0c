#include "platform/text/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace platform {

constexpr int kMargin = 2, kLargestSize = 512;

Typeface::Typeface(std::vector<Face> faces, int size, bool isBold, bool isItalic)
    : fFaces(std::move(faces)),
      fSize(size),
      fAscent(size),
      fDescent(0),
      fIsBold(isBold),
      fIsItalic(isItalic) {
  if (fFaces.empty()) return;
  const FT_Face first = fFaces[0].file.get();
  const double scale = double(size) / first->units_per_EM;
  fAscent = int(std::ceil(first->ascender * scale));
  fDescent = int(std::ceil(-first->descender * scale));
}

const Character* Typeface::character(char32_t code) {
  const auto known = fCharacters.find(code);
  if (known != fCharacters.end()) return &known->second;
  for (const Face& face : fFaces)
    if (const FT_UInt glyph = FT_Get_Char_Index(face.file.get(), code))
      return &(fCharacters[code] = Draw(face, glyph));
  return nullptr;
}

Character Typeface::Draw(const Face& face, uint32_t glyph) const {
  const FT_Face file = face.file.get();
  FT_Set_Pixel_Sizes(file, 0, FT_UInt(fSize));
  if (FT_Load_Glyph(file, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
  const FT_GlyphSlot slot = file->glyph;
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return {};

  FT_Outline& outline = slot->outline;
  FT_Pos advance = slot->advance.x;
  if (fIsBold && !face.isBold) {
    const FT_Pos strength = fSize * 64 / 24;
    FT_Outline_Embolden(&outline, strength);
    advance += strength;
  }
  if (fIsItalic && !face.isItalic) {
    const FT_Matrix slant = {0x10000, 0x3600, 0, 0x10000};
    FT_Outline_Transform(&outline, &slant);
  }
  FT_BBox box;
  FT_Outline_Get_CBox(&outline, &box);
  FT_Outline_Translate(&outline, ((box.xMin + 32) & ~63) - box.xMin, 0);  // the left edge onto a whole pixel

  Character drawn;
  drawn.advance = int((advance + 32) >> 6);
  if (outline.n_points == 0 || FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return drawn;
  const FT_Bitmap& bitmap = slot->bitmap;
  drawn.left = slot->bitmap_left;
  drawn.top = slot->bitmap_top;
  drawn.width = int(bitmap.width);
  drawn.height = int(bitmap.rows);
  drawn.coverage.reserve(size_t(drawn.width) * size_t(drawn.height));
  for (int y = 0; y < drawn.height; ++y) {
    const uint8_t* row = bitmap.buffer + ptrdiff_t(y) * bitmap.pitch;
    drawn.coverage.insert(drawn.coverage.end(), row, row + drawn.width);
  }
  return drawn;
}

int Typeface::labelBaseline() {
  const Character* capital = character('H');
  return (fSize + (capital ? capital->top : fSize) + 1) / 2;
}

Typeface::Picture Typeface::picture(char32_t code) {
  const Character* drawn = character(code);
  if (!drawn) return {};
  const int baseline = labelBaseline(), inkTop = baseline - drawn->top;
  const int left = std::min(0, drawn->left) - kMargin, top = std::min(0, inkTop) - kMargin;
  const int right = std::max(drawn->advance, drawn->left + drawn->width) + kMargin;
  const int bottom = std::max(fSize, inkTop + drawn->height) + kMargin;
  const Ref<Bitmap> bitmap = Make<Bitmap>(right - left, bottom - top, 0xFFFFFF);
  DrawCharacter(*bitmap, *drawn, -left, baseline - top, 0xFFFFFFFF);
  return {bitmap, left, top, drawn->advance};
}

void DrawCharacter(Bitmap& bitmap, const Character& character, int penX, int baseline, uint32_t argb) {
  const int left = penX + character.left, top = baseline - character.top;
  const int firstX = std::max(0, -left), lastX = std::min(character.width, bitmap.width() - left);
  const int firstY = std::max(0, -top), lastY = std::min(character.height, bitmap.height() - top);
  for (int y = firstY; y < lastY; ++y)
    for (int x = firstX; x < lastX; ++x) {
      const uint32_t coverage = character.coverage[size_t(y) * size_t(character.width) + size_t(x)];
      uint32_t& pixel = bitmap.row(top + y)[left + x];
      pixel = Over(pixel, coverage * (argb >> 24) / 255 << 24 | (argb & 0xFFFFFF));
    }
}

bool Fonts::Key::operator<(const Key& other) const {
  return std::tie(family, size, isBold, isItalic) <
         std::tie(other.family, other.size, other.isBold, other.isItalic);
}

void Fonts::add(const std::string& family, Bytes file, bool isBold, bool isItalic) {
  if (!fLibrary) {
    FT_Library library = nullptr;
    if (FT_Init_FreeType(&library) != 0) throw std::runtime_error("The font library does not start");
    fLibrary = std::shared_ptr<FT_LibraryRec_>(library, FT_Done_FreeType);
  }
  const Ref<Bytes> bytes = Make<Bytes>(std::move(file));
  FT_Face face = nullptr;
  if (FT_New_Memory_Face(fLibrary.get(), bytes->data(), FT_Long(bytes->size()), 0, &face) != 0)
    throw std::invalid_argument("Not a font: " + family);
  const auto close = [library = fLibrary, bytes](FT_Face ended) { FT_Done_Face(ended); };
  fEntries.push_back({family, {std::shared_ptr<FT_FaceRec_>(face, close), isBold, isItalic}});
  fTypefaces.clear();
}

bool Fonts::isEmbedded(const std::string& family) const {
  return std::any_of(fEntries.begin(), fEntries.end(), [&](const Entry& e) { return e.family == family; });
}

Ref<Typeface> Fonts::typeface(const std::string& family, int size, bool isBold, bool isItalic) {
  size = std::clamp(size, 1, kLargestSize);
  Ref<Typeface>& known = fTypefaces[{family, size, isBold, isItalic}];
  if (known) return known;

  std::vector<Typeface::Face> faces;
  const auto distance = [&](const Typeface::Face& face) {
    return 2 * (face.isBold != isBold) + (face.isItalic != isItalic);
  };
  for (const Entry& entry : fEntries)
    if (entry.family == family) faces.push_back(entry.face);
  std::stable_sort(faces.begin(), faces.end(),
                   [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
  if (!fEntries.empty()) faces.push_back(fEntries[0].face);
  return known = Make<Typeface>(std::move(faces), size, isBold, isItalic);
}

}  // namespace platform
