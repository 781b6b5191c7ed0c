// Breaks a text into lines and knows where each of its 16-bit units stands.
#pragma once

#include "platform/display/Geometry.h"
#include "platform/text/Typeface.h"

namespace platform {

struct TextFormat {
  std::string font;
  int size = 12;
  uint32_t colour = 0;  // 0xRRGGBB
  bool isBold = false, isItalic = false, isUnderlined = false;
  std::string align = "left";  // "left", "center", "right"
  friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

struct TextSpan {
  int begin = 0, end = 0;
  bool contains(int index) const { return index >= begin && index < end; }
};

class TextLayout {
 public:
  // `width` is what lines are aligned in and, with `wraps`, broken at.
  TextLayout(std::u16string text, const TextFormat& format, int width, bool wraps);

  int width() const { return fWidth; }  // of the widest line
  int height() const { return lineHeight() * int(fLines.size()); }
  int lineHeight() const { return fFace->lineHeight(); }

  int caretAt(const Point& point) const;  // the nearest gap between two characters
  Rect boundsOf(int index) const;         // of the character, or of the gap at the text's end

  TextSpan lineAt(int index) const;  // from the first to the last gap of the line

  // The colour of the text from an index on.
  struct Colour {
    int from;
    uint32_t rgb;
  };
  // Draws the text with its top-left corner at `origin`; what is selected stands on a blue ground.
  void draw(Bitmap& bitmap, const Point& origin, const std::vector<Colour>& colours, TextSpan selected = {},
            TextSpan underlined = {}) const;

 private:
  struct Line {
    int begin, end;  // without the line break
    int x;
  };
  void Break(int width, bool wraps);
  void Close(int begin, int end, int right, int width);
  size_t LineOf(int index) const;
  size_t LineUnder(double y) const;
  const Character* CharacterAt(int index) const;

  std::u16string fText;
  TextFormat fFormat;
  Ref<Typeface> fFace;
  std::vector<Line> fLines;
  std::vector<int> fOffsets;  // of each unit and of the end, from the begin of its line
  int fWidth = 0;
};

void Fill(Bitmap& bitmap, const Rect& area, uint32_t argb);

}  // namespace platform
