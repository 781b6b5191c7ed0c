#include "platform/data/Bitmap.h"

#include <gtest/gtest.h>

#include "platform/data/BitmapFilter.h"

using namespace platform;

// One letter a pixel: the colour's place in this table.
constexpr uint32_t kColours[] = {0, 0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0x80FF0000, 0x00123456};
constexpr Literal kLetters = " RGBrh";

static Ref<Bitmap> Drawn(const std::vector<std::string>& lines) {
  Ref<Bitmap> bitmap = Make<Bitmap>(int(lines[0].size()), int(lines.size()));
  for (size_t y = 0; y < lines.size(); ++y)
    for (size_t x = 0; x < lines[y].size(); ++x)
      bitmap->row(int(y))[x] = kColours[kLetters.find(lines[y][x])];
  return bitmap;
}

static std::vector<std::string> Lines(const Bitmap& bitmap) {
  std::vector<std::string> lines(size_t(bitmap.height()));
  for (int y = 0; y < bitmap.height(); ++y) {
    for (int x = 0; x < bitmap.width(); ++x) {
      const auto colour = std::find(std::begin(kColours), std::end(kColours), bitmap.pixel(x, y));
      lines[size_t(y)] += colour == std::end(kColours) ? '?' : kLetters[size_t(colour - kColours)];
    }
  }
  return lines;
}
using Text = std::vector<std::string>;

TEST(Bitmap, TheVisiblePartHoldsHiddenColoursToo) {
  EXPECT_EQ((Rect{1, 1, 3, 2}), Drawn({"     ", "  R  ", " h B ", "     "})->visibleBounds());
  EXPECT_TRUE(Drawn({"   "})->visibleBounds().isEmpty());
}

TEST(Bitmap, CopiesPixelsUnblendedAndWithinBothPictures) {
  const Ref<Bitmap> source = Drawn({"Rh", "GB"});
  struct Case {
    Rect area;
    int x, y;
    Text want;
  };
  const Case cases[] = {
      {{0, 0, 2, 2}, 1, 0, {"BRh", "BGB"}},   {{0, 0, 2, 2}, -1, 1, {"BBB", "hBB"}},
      {{-1, -1, 9, 9}, 0, 0, {"BBB", "BRh"}}, {{1, 1, 1, 1}, 2, 1, {"BBB", "BBB"}},
      {{5, 5, 2, 2}, 0, 0, {"BBB", "BBB"}},   {{NAN, 0, 2, 1e300}, 0, 0, {"BBB", "BBB"}},
  };
  for (const Case& c : cases) {
    const Ref<Bitmap> target = Drawn({"BBB", "BBB"});
    target->copyPixels(*source, c.area, c.x, c.y);
    EXPECT_EQ(c.want, Lines(*target));
  }
}

TEST(Bitmap, DrawsThroughAMatrix) {
  const Ref<Bitmap> source = Drawn({"RG", " B"});
  const auto drawn = [&](const Matrix& matrix) {
    const Ref<Bitmap> target = Drawn({"hhhh", "hhhh"});
    target->draw(*source, matrix);
    return Lines(*target);
  };
  EXPECT_EQ((Text{"hRGh", "hhBh"}), drawn({1, 0, 0, 1, 1, 0}));
  EXPECT_EQ((Text{"RRGG", "RRGG"}), drawn({2, 0, 0, 2, 0, 0}));
  EXPECT_EQ((Text{"hRhh", "BGhh"}), drawn({0, 1, -1, 0, 2, 0}));  // a quarter turn
  EXPECT_EQ((Text{"hhhh", "hhhh"}), drawn({0, 0, 0, 0, 0, 0}));
}

TEST(Bitmap, LaysColoursOverEachOther) {
  EXPECT_EQ(0xFF80007Fu, Over(0xFF0000FF, 0x80FF0000));
  EXPECT_EQ(0x80FF0000u, Over(0x00FFFFFF, 0x80FF0000));
  EXPECT_EQ(0x800000FFu, Over(0x800000FF, 0x00FF0000));
  EXPECT_EQ(0xC0AA0055u, Over(0x800000FF, 0x80FF0000));
}

TEST(Bitmap, SmoothingMixesNeighboursByTheirAlpha) {
  Bitmap target(4, 1);
  target.draw(*Drawn({"R "}), {2, 0, 0, 1, 0, 0}, true);
  EXPECT_EQ((std::vector<uint32_t>{0xFFFF0000, 0xBFFF0000, 0x40FF0000, 0}), target.pixels());
}

TEST(BitmapFilter, ABlurKeepsTheSumAndTheColour) {
  const Ref<Bitmap> bitmap = Drawn({"     ", "     ", "  R  ", "     ", "     "});
  Blur(*bitmap, 2, 2);
  EXPECT_EQ(0x40FF0000u, bitmap->pixel(2, 2));
  EXPECT_EQ(0x20FF0000u, bitmap->pixel(1, 2));
  EXPECT_EQ(0x10FF0000u, bitmap->pixel(3, 3));
  EXPECT_EQ(0u, bitmap->pixel(0, 2));
}

TEST(BitmapFilter, AnOutlineSurroundsThePictureAndAShadowFallsAside) {
  const Ref<Bitmap> outlined = Drawn({"     ", "     ", "  R  ", "     ", "     "});
  Shadow::Outline(0x0000FF).castBy(*outlined);
  EXPECT_EQ((Text{"     ", " ?B? ", " BRB ", " ?B? ", "     "}), Lines(*outlined));

  const Ref<Bitmap> shaded = Drawn({"R  ", "   ", "   "});
  const Shadow shadow{1, 90, 0x00FF00, 1, 1, 1, 1};
  shadow.castBy(*shaded);
  EXPECT_EQ((Text{"R  ", "G  ", "   "}), Lines(*shaded));
  EXPECT_EQ((Rect{0, 1, 1, 1}), shadow.reach({0, 0, 1, 1}));
  EXPECT_EQ((Rect{-1, -1, 12, 12}), Shadow::Outline(0).reach({0, 0, 10, 10}));
}
