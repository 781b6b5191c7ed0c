// Many named pictures on one page, with the description by which the game finds them.
#pragma once

#include "content/draw/Picture.h"

namespace content {

// The screens that there is art for; "w" and "w2" are pages, on usual and on fine ones. Lengths are units to
// the reference pixel.
struct Density {
  std::string name;
  double layout;      // interface
  double world;       // what stands on the ground
  int pageWidth;      // of bars that are as wide as the screen
  double pixels = 1;  // to each of these, so that fine screens needn't enlarge the pictures
  bool IsWeb() const { return name.starts_with("w"); }
  int Pixels(int length) const { return int(std::ceil(length * pixels)); }
};
extern const std::vector<Density> kDensities;

// Pictures with words exist once for each, see Wording.
struct Language {
  std::string locale, suffix;  // behind the names of its pictures
};
extern const std::vector<Language> kLanguages;

struct Frame {
  std::string name;
  Picture picture;
  std::vector<std::string> others = {};  // more names for it
};

struct Atlas {
  std::vector<Picture> pages;  // more than one only when the frames fill a page of the largest size
  std::string description;
};
constexpr int kLargestPage = 2048;
Atlas Pack(std::vector<Frame> frames, int largestPage = kLargestPage, double pixels = 1);

// "a-{x,y}-{1,2}" gives four names, each with what its braces stood for.
struct Name {
  std::string text;
  std::vector<std::string> parts;
  std::string Fill(std::string pattern) const;  // puts the parts in the place of {1}, {2} …
};
std::vector<Name> Names(const std::string& pattern);

}  // namespace content
