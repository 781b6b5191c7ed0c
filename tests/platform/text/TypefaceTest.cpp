#include "platform/text/Typeface.h"

#include <gtest/gtest.h>

#include <numeric>

#include "tests/platform/text/Faces.h"

using namespace platform;

TEST(Typeface, EveryLetterOfThreeAlphabetsHasItsPicture) {
  Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
  const Ref<Typeface> face = Fonts::Current().typeface("Body", 14);
  for (const char16_t letter : Utf16("AZgjςώΩЖщёñ€£¥|~")) {
    const Typeface::Picture picture = face->picture(letter);
    ASSERT_TRUE(picture.bitmap) << int(letter);
    uint32_t most = 0;
    for (const uint32_t pixel : picture.bitmap->pixels()) {
      EXPECT_EQ(0xFFFFFFu, pixel & 0xFFFFFF);  // white to the last edge pixel, so that a tint has no fringe
      most = std::max(most, pixel >> 24);
    }
    EXPECT_GT(most, 100u) << int(letter);
  }
  EXPECT_FALSE(face->picture(U'語').bitmap);
}

TEST(Typeface, LabelsStandInTheMiddleOfTheirLine) {
  Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
  const Ref<Typeface> face = Fonts::Current().typeface("Body", 20);
  const Typeface::Picture picture = face->picture('H');
  EXPECT_EQ(std::pair(-2, -2), std::pair(picture.left, picture.top));
  EXPECT_EQ(picture.advance + 4, picture.bitmap->width());
  EXPECT_EQ(24, picture.bitmap->height());
  const auto rowHasInk = [&](int y) {
    return std::any_of(picture.bitmap->row(y), picture.bitmap->row(y) + picture.advance + 4,
                       [](uint32_t p) { return p >> 24; });
  };
  int above = 0, below = 0;
  while (!rowHasInk(above)) ++above;
  while (!rowHasInk(23 - below)) ++below;
  EXPECT_NEAR(above, below, 1);
  EXPECT_GT(face->picture(U'Ё').bitmap->height(), 24);  // dots and tails are not cut
}

TEST(Typeface, UprightStemsAreSharpAtEverySize) {
  Fonts::Current().add("Body", FontFile("DejaVuSans-Bold.ttf"), true);
  for (int size = 10; size <= 48; ++size) {
    const Character* stem = Fonts::Current().typeface("Body", size, true)->character('l');
    const uint8_t* middle = &stem->coverage[size_t(stem->height / 2 * stem->width)];
    EXPECT_GT(middle[0], 250) << size;
  }
}

TEST(Typeface, TheFirstFontStandsInForWhatIsMissing) {
  Fonts& fonts = Fonts::Current();
  fonts.add("Body", FontFile("DejaVuSans.ttf"));
  fonts.add("Display", FontFile("DejaVuSansMono-Bold.ttf"), true);
  EXPECT_TRUE(fonts.isEmbedded("Display"));
  EXPECT_FALSE(fonts.isEmbedded("display"));
  EXPECT_EQ(fonts.typeface("Body", 20)->character('W')->advance,
            fonts.typeface("Tahoma", 20)->character('W')->advance);
  EXPECT_NE(fonts.typeface("Body", 20)->character('W')->advance,
            fonts.typeface("Display", 20)->character('W')->advance);
  const char32_t onlyInBody = 0x05D0;  // a Hebrew letter
  EXPECT_TRUE(fonts.typeface("Display", 20)->character(onlyInBody));
}

TEST(Typeface, BoldnessAndSlantAreMadeUpWhereNoFaceHasThem) {
  Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
  const auto ink = [](bool isBold, bool isItalic) {
    const Ref<Typeface> face = Fonts::Current().typeface("Body", 24, isBold, isItalic);
    const Character& letter = *face->character('H');
    return std::pair(std::accumulate(letter.coverage.begin(), letter.coverage.end(), 0), letter.width);
  };
  EXPECT_GT(ink(true, false).first, ink(false, false).first * 1.2);
  EXPECT_GT(ink(false, true).second, ink(false, false).second + 2);
}

TEST(Typeface, WithoutAnyFontThereAreNoCharactersButLinesKeepTheirHeight) {
  const Ref<Typeface> face = Fonts::Current().typeface("Body", 14);
  EXPECT_FALSE(face->character('A'));
  EXPECT_EQ(14, face->lineHeight());
  EXPECT_THROW(Fonts::Current().add("Body", Bytes("not a font")), std::invalid_argument);
}
