// Small pictures and the files that hold them.
#pragma once

#include <gtest/gtest.h>

#include "platform/data/Package.h"
#include "platform/data/Picture.h"

namespace assets {

using namespace util;
using platform::Bitmap, platform::Package, platform::Point, platform::Rect;

// Alpha stands in the top byte, then red, green and blue; without the leading FF a colour would be
// transparent.
constexpr uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF;

// A transparent picture with one filled rectangle.
inline Ref<Bitmap> Draw(int width, int height, const Rect& filled, uint32_t colour = kRed) {
  // Fractions of the rectangle are cut off, both in its size and its place.
  const Ref<Bitmap> picture = Make<Bitmap>(width, height);
  picture->copyPixels(Bitmap(int(filled.width), int(filled.height), colour),
                      {0, 0, filled.width, filled.height}, int(filled.x), int(filled.y));
  return picture;
}
inline Ref<Bitmap> Filled(int width, int height, uint32_t colour = kRed) {
  return Make<Bitmap>(width, height, colour);
}

// The frames have no names, so a test asks for them by their position: the second one is "0001".
inline Bytes FramesFile(const std::vector<Ref<Bitmap>>& pictures) {
  Package package;
  for (const Ref<Bitmap>& picture : pictures)
    package.entries.push_back({Package::FRAME, "", platform::EncodePng(*picture)});
  return package.write();
}

// The sprites are XML already and go in as they are, so special characters must be escaped by the
// caller. The text entry comes first and carries the symbol; the pages follow in their given
// order.
inline Bytes Described(const std::string& symbol, const std::string& sprites,
                       std::vector<Package::Entry> pages) {
  Package package{{{Package::TEXT, symbol, Bytes("<MultiAtlas version=\"1\">" + sprites + "</MultiAtlas>")}}};
  package.entries.insert(package.entries.end(), pages.begin(), pages.end());
  return package.write();
}

}  // namespace assets
