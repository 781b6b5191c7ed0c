// A font as pictures of its characters, from which the toolkit lays out its texts. Made at run time from a
// Typeface, so that outlines and shadows cost nothing when a text changes.
#pragma once

#include <map>

#include "util/util.h"

namespace platform {

using namespace util;

class Texture;

struct BitmapGlyph {
  Ref<Texture> texture;
  double xOffset = 0, yOffset = 0, xAdvance = 0;  // from the pen at the top of the line
  std::map<char16_t, double> kernings;            // by the character before

  double kerning(char16_t previous) const {
    const auto found = kernings.find(previous);
    return found == kernings.end() ? 0 : found->second;
  }
};

struct BitmapFont : Object {
  std::string name;
  double size = 0, lineHeight = 0, baseline = 0;
  std::map<char16_t, BitmapGlyph> glyphs;

  const BitmapGlyph* glyph(char16_t unit) const {
    const auto found = glyphs.find(unit);
    return found == glyphs.end() ? nullptr : &found->second;
  }
};

}  // namespace platform
