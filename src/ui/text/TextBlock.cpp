#include "ui/text/TextBlock.h"

namespace ui {

static bool IsBlank(char32_t character) { return character == ' ' || character == '\t'; }

void TextBlock::EndLine(size_t end, double width) {
  width = std::max(0.0, width);
  fLines.push_back({end, width});
  fWidth = std::max(fWidth, width);
}

TextBlock::~TextBlock() { Context::Of<Buffers>() = {std::move(fGlyphs), std::move(fLines)}; }

TextBlock::TextBlock(std::string_view text, const Style& style, double limit)
    : fGlyphs(std::move(Context::Of<Buffers>().glyphs)),
      fLines(std::move(Context::Of<Buffers>().lines)),
      fLineHeight(style.font->Size()) {
  fGlyphs.clear();
  fLines.clear();
  double x = 0, y = 0;  // the pen
  struct {
    size_t glyph = 0;  // its first
    double x = 0;
    double before = 0;  // where the text before it ends, without the blanks in between
    bool isFirst = true;
  } word;
  double inkEnd = 0;
  bool wasBlank = false;
  for (size_t at = 0; at < text.size();) {
    const char32_t character = NextCodePoint(text, at);
    if (character == '\n' || character == '\r') {
      EndLine(fGlyphs.size(), x - style.letterSpacing);
      x = inkEnd = 0;
      y += fLineHeight;
      word = {fGlyphs.size()};
      wasBlank = false;
      continue;
    }
    const BitmapGlyph* glyph = style.font->Glyph(character);
    if (!glyph) continue;
    const bool isBlank = IsBlank(character);
    if (wasBlank && !isBlank) word = {fGlyphs.size(), x, inkEnd, inkEnd == 0};
    if (!isBlank && !word.isFirst && x + glyph->xAdvance > limit) {
      // The word goes to the next line as far as it has come.
      EndLine(word.glyph, word.before - style.letterSpacing);
      y += fLineHeight;
      for (size_t i = word.glyph; i < fGlyphs.size(); ++i) {
        fGlyphs[i].x -= word.x;
        fGlyphs[i].y = y;
      }
      x -= word.x;
      word = {word.glyph};
    }
    fGlyphs.push_back({glyph, x, y});
    x += glyph->xAdvance + style.letterSpacing;
    if (!isBlank) inkEnd = x;
    wasBlank = isBlank;
  }
  EndLine(fGlyphs.size(), x - style.letterSpacing);
}

void TextBlock::Align(double part, double width) {
  size_t i = 0;
  for (const Line& line : fLines)
    for (; i < line.end; ++i) fGlyphs[i].x += (width - line.width) * part;
}

}  // namespace ui
