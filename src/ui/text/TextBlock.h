// A text broken into lines, with a place for each of its characters. Measuring and drawing both go by it.
#pragma once

#include "platform/display/Geometry.h"
#include "ui/text/BitmapFont.h"

namespace ui {

class TextBlock {
 public:
  struct Style {
    Ref<BitmapFont> font;
    double letterSpacing = 0;
  };
  static constexpr double kEndless = INFINITY;

  // With a limit, words that would pass it begin a new line; a word that is longer than a line passes it.
  TextBlock(std::string_view text, const Style& style, double limit = kEndless);
  TextBlock(const TextBlock&) = delete;
  ~TextBlock();

  double width() const { return fWidth; }  // of the widest line
  double height() const { return fLineHeight * double(fLines.size()); }

  // Moves each line by this part of what it leaves free in a width: 0.5 centres it, 1 puts it to the right.
  void Align(double part, double width);

  struct Placed {
    const BitmapGlyph* glyph;
    double x, y;
  };
  const std::vector<Placed>& glyphs() const { return fGlyphs; }

 private:
  void EndLine(size_t end, double width);

  struct Line {
    size_t end;  // behind its last glyph
    double width;
  };
  // Left by the last block, since texts are laid out all the time.
  struct Buffers {
    std::vector<Placed> glyphs;
    std::vector<Line> lines;
  };
  std::vector<Placed> fGlyphs;
  std::vector<Line> fLines;
  double fLineHeight, fWidth = 0;
};

}  // namespace ui
