/*
 * Checks line breaking, measuring, cutting and glyph resolution of bitmap text, and a label bound
 * to a data source. The fixture registers a font of equal letter widths and derives the format,
 * the font and the width of one letter from it, so that expected sizes can be written as a number
 * of letters times that width.
 */
#include "base/list/IDataSource.h"
#include "tests/platform/text/Faces.h"
#include "tests/ui/UITest.h"
#include "ui/text/Label.h"

using namespace ui;

// In a font whose letters are all equally wide, lengths are counted in letters.
struct MonoFont {
  MonoFont() { platform::Fonts::Current().add("Mono", FontFile("DejaVuSansMono.ttf")); }
};
// MonoFont is a base, so it registers the font before the members below are initialised.
struct TextTest : UITest, MonoFont {
  // Lays the text out in a line of the given number of letters and writes the result back as text,
  // with one "|" for each line height between a glyph and the one before it. Two line feeds thus
  // give "||".
  std::string Lines(const std::string& text, double letters) {
    // Glyphs are recognised by address, so the font must return the same glyph for a letter each
    // time; names.at throws for one it does not know.
    std::map<const BitmapGlyph*, char> names;
    for (char c = ' '; c <= '~'; ++c) names[font->Glyph(char32_t(c))] = c;
    std::string lines;
    double y = 0;
    const TextBlock block(text, {font}, letters * width);
    for (const auto& [glyph, x, top] : block.glyphs()) {
      for (; y < top; y += font->Size()) lines += '|';
      lines += names.at(glyph);
    }
    return lines;
  }

  // These three build on each other and must stay in this order.
  const Ref<BitmapTextFormat> format = Make<BitmapTextFormat>("Mono", 20);
  const Ref<BitmapFont> font = format->FontOf(20);
  const double width = font->Glyph('a')->xAdvance;
};

TEST_F(TextTest, LinesBreakBeforeTheWordThatWouldPassThem) {
  const struct {
    const char* says;
    std::string text;
    double letters;
    std::string want;
  } cases[] = {
      {"a text as wide as its line stays whole", "one two", 7, "one two"},
      {"blanks may stand beyond the end", "one two   six", 7, "one two   |six"},
      {"a word moves with the letters it has already", "a bcdef", 6, "a |bcdef"},
      {"a word that is too long passes the line", "elephant in", 5, "elephant |in"},
      {"it needs no empty line before it", "  elephant", 5, "  elephant"},
      {"line feeds and what follows them", "a\n\nb c", 2, "a||b |c"},
      {"letters that no font has take no place", "a\u8A9E\u8A9E b", 3, "a b"},
  };
  // In "a bcdef" the seventh letter passes a line of 6, so the break goes back to the blank and
  // the whole word moves down.
  for (const auto& one : cases) EXPECT_EQ(one.want, Lines(one.text, one.letters)) << one.says;
}

TEST_F(TextTest, ATextDrawnAtItsMeasuredSizeLooksAsMeasured) {
  const Ref<Label> label = Add<Label>("one two three");
  label->SetTF(format);
  label->SetWordWrap(true);
  const Point measured = label->MeasureText();
  // The text has 13 letters. At exactly that width it must stay on one line; one unit less sends
  // "three" down and leaves "one two", 7 letters, as the longest of two lines.
  EXPECT_EQ((Point{13 * width, 20}), measured);
  label->setWidth(measured.x);
  Tick();
  EXPECT_EQ(20, label->height());
  label->setWidth(measured.x - 1);
  EXPECT_EQ((Point{7 * width, 40}), label->MeasureText());
  Tick();
  EXPECT_EQ(40, label->height());
}

TEST_F(TextTest, ALongLineIsCutAtTheGreatestWidth) {
  const Ref<Label> label = Add<Label>("Hollowmere");
  label->SetTF(format);
  const auto shown = [&](double letters) {
    label->SetMaxWidth(letters * width);
    Tick();
    return label->width() / width;
  };
  EXPECT_EQ(10, shown(10));
  // Ten letters do not fit into 9.5, so six of them and three dots make 9.
  EXPECT_EQ(9, shown(9.5));  // Hollow...
  EXPECT_EQ(3, shown(3.5));  // ...
  // With word wrap the text is not cut: a single long word keeps its 10 letters although only 3
  // are allowed.
  label->SetWordWrap(true);
  label->SetMaxWidth(3 * width);
  EXPECT_EQ(10 * width, label->MeasureText().x);
}

TEST_F(TextTest, LettersHaveThePixelsOfTheScreen) {
  platform::Display::Current().stage()->resize(400, 300);
  const BitmapGlyph* glyph = Make<BitmapTextFormat>("Mono", 30)->FontOf(30)->Glyph('H');
  // The texture has two pixels per unit of the stage here, while the advance stays in stage units:
  // 30 to 20 is 1.5 times the width.
  EXPECT_EQ(2 * glyph->place.width, glyph->texture->nativeWidth());
  EXPECT_NEAR(1.5 * width, glyph->xAdvance, 0.5);
}

TEST_F(TextTest, LabelsFollowTheirValue) {
  struct Coins : base::IDataSource {
    // Delivers the value at once, as a number; the label has to turn it into text.
    void AddBindTarget(const Ref<Object>& target, const std::string& property) override {
      SetProperty(*target, property, 25);
    }
    void RemoveBindTarget(const Object&) override { ++removed; }
    int removed = 0;
  };
  const Ref<Coins> coins = Make<Coins>();
  const Ref<Label> label = Add<Label>();
  label->SetDataSource(coins);
  EXPECT_EQ("25", label->Text());
  label->dispose();
  EXPECT_EQ(1, coins->removed);
}
