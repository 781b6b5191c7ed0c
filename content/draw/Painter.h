// The drawing rules of the interface: each frame of the atlas names one with a few words, such as
// "box pink radius=7 state=hover" or "bubble 1f95a".
#pragma once

#include "content/draw/Clay.h"
#include "content/draw/Emoji.h"
#include "content/draw/Lettering.h"
#include "content/draw/Models.h"
#include "content/tool/Tables.h"

namespace content {

// A rule, what comes first after it, and what is said by name.
class Wish {
 public:
  explicit Wish(std::string_view words);

  std::string rule, first;
  bool Has(std::string_view name) const { return fOptions.find(name) != fOptions.end(); }
  std::string Text(std::string_view name, std::string_view otherwise = "") const;
  double Number(std::string_view name, double otherwise) const;

 private:
  std::map<std::string, std::string, std::less<>> fOptions;
};

class Painter {
 public:
  Painter(const Tables& tables, Emoji& emoji, Lettering& lettering, double modelPixels = Models::kFull);

  // Draws into a picture of width x height pixels, `scale` of them to the reference pixel.
  Picture Draw(const std::string& words, int width, int height, double scale) const;

  // A row with `size`, `width` in reference pixels, and `draw`.
  Picture Draw(const Row& row) const;

  const Clay& Material(const std::string& colour) const;  // fill and rim of the palette
  Picture Thing(const std::string& name) const;           // an emoji, or something that we draw
  Emoji& Pictures() const { return fEmoji; }
  const Lettering& Letters() const { return fLettering; }
  const Models& Buildings() const { return fModels; }

 private:
  const Tables& fTables;
  std::map<std::string, Clay> fPalette;
  Emoji& fEmoji;
  Lettering& fLettering;
  Models fModels;
  Picture fCoin, fPaw;
};

}  // namespace content
