// The fonts that the program brings along, and the pictures of their characters.
//
// Every character stands on whole pixels and advances by whole pixels, so all texts are as sharp as their
// outlines allow: horizontal strokes and the left edge fall on pixel borders.
#pragma once

#include <map>

#include "platform/data/Bitmap.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace platform {

// How much of each pixel a character covers; left and top are its distance from the pen on the baseline.
struct Character {
  int left = 0, top = 0, width = 0, height = 0, advance = 0;
  std::vector<uint8_t> coverage;
};

// One font at one size.
class Typeface {
 public:
  struct Face {
    Ref<FT_FaceRec_> file;
    bool isBold, isItalic;
  };
  // Characters come from the first face that has them; what a face lacks in boldness or slant is made up.
  Typeface(std::vector<Face> faces, int size, bool isBold, bool isItalic);

  int size() const { return fSize; }
  int ascent() const { return fAscent; }  // from the top of a line to the baseline
  int lineHeight() const { return fAscent + fDescent; }
  const Character* character(char32_t code);  // null when no face has it

  // For labels, whose lines are as high as the font's size: capitals stand in the middle.
  int labelBaseline();

  // A character in white for a label: at (left, top) from the pen at the top of the line. It has a margin of
  // 2 pixels for an outline, around its ink as around its place in the line: usually left = top = -2, width =
  // advance + 4, height = size + 4.
  struct Picture {
    Ref<Bitmap> bitmap;  // null when no face has the character
    int left = 0, top = 0, advance = 0;
  };
  Picture picture(char32_t code);

 private:
  Character Draw(const Face& face, uint32_t glyph) const;

  std::vector<Face> fFaces;
  int fSize, fAscent, fDescent;
  bool fIsBold, fIsItalic;
  std::map<char32_t, Character> fCharacters;
};

class Fonts {
 public:
  static Fonts& Current() { return Context::Of<Fonts>(); }

  // The first font also serves unknown families, and characters that the others lack.
  void add(const std::string& family, Bytes file, bool isBold = false, bool isItalic = false);
  bool isEmbedded(const std::string& family) const;

  Ref<Typeface> typeface(const std::string& family, int size, bool isBold = false, bool isItalic = false);

 private:
  struct Entry {
    std::string family;
    Typeface::Face face;
  };
  struct Key {
    std::string family;
    int size;
    bool isBold, isItalic;
    bool operator<(const Key& other) const;
  };
  Ref<FT_LibraryRec_> fLibrary;
  std::vector<Entry> fEntries;
  std::map<Key, Ref<Typeface>> fTypefaces;
};

// Lays a character over a picture, in one colour.
void DrawCharacter(Bitmap& bitmap, const Character& character, int penX, int baseline, uint32_t argb);

}  // namespace platform
