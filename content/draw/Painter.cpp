#include "content/draw/Painter.h"

#include "content/draw/Easel.h"
#include "content/draw/Eyes.h"
#include "content/draw/Marks.h"

namespace content {

Wish::Wish(std::string_view words) {
  for (const std::string& word : Split(words, ' ')) {
    const size_t equals = word.find('=');
    if (equals != std::string::npos)
      fOptions[word.substr(0, equals)] = word.substr(equals + 1);
    else if (rule.empty())
      rule = word;
    else if (first.empty())
      first = word;
  }
}

std::string Wish::Text(std::string_view name, std::string_view otherwise) const {
  const auto found = fOptions.find(name);
  return found == fOptions.end() ? std::string(otherwise) : found->second;
}

double Wish::Number(std::string_view name, double otherwise) const {
  return Has(name) ? LeadingReal(Text(name)) : otherwise;
}

namespace {

std::map<std::string, Clay> PaletteOf(const Tables& tables) {
  std::map<std::string, Clay> palette;
  for (const Row& row : tables.Rows("palette")) {
    auto colour = [&](std::string_view column) {
      const std::string& text = row.Text(column);
      if (text.size() != 6 || text.find_first_not_of("0123456789ABCDEF") != std::string::npos)
        row.Fail("'" + text + "' is no colour such as FF8F45");
      return Colour::Hex(uint32_t(std::strtoul(text.c_str(), nullptr, 16)));
    };
    palette[row.Text("name")] = {.fill = colour("fill"), .rim = colour("rim")};
  }
  return palette;
}

}  // namespace

Painter::Painter(const Tables& tables, Emoji& emoji, Lettering& lettering, double modelPixels)
    : fTables(tables),
      fPalette(PaletteOf(tables)),
      fEmoji(emoji),
      fLettering(lettering),
      fModels(tables, modelPixels, [this](const std::string& colour) { return Material(colour).fill; }) {
  fCoin = Picture(200, 200);
  Clay clay = Material("gold");
  clay.shadow = 0, clay.rimWidth = 8, clay.soft = 22;
  Mould(fCoin, 1, shape::Disc(100, 100, 98), clay);
  clay.light = -0.5, clay.soft = 10, clay.rimWidth = 4;
  clay.rim = clay.fill.Mixed(clay.rim, 0.6f);
  Mould(fCoin, 1, shape::Disc(100, 100, 72), clay);
  const Clay paw{.fill = Material("gold").fill.Lighter(0.35f),
                 .rim = clay.rim,
                 .rimWidth = 4,
                 .soft = 9,
                 .light = 0.6,
                 .shadow = 3};
  Mould(fCoin, 1, MarkShape("paw", {52, 50, 96, 96}, 0), paw);

  fPaw = Picture(200, 190);
  Clay coral = Material("coral");
  coral.rimWidth = 9, coral.soft = 20, coral.shadow = 0, coral.light = 0.6;
  Mould(fPaw, 1, MarkShape("paw", {3, -3, 194, 194}, 0), coral);
  fPaw = Cut(fPaw);
}

const Clay& Painter::Material(const std::string& colour) const {
  const auto found = fPalette.find(colour);
  if (found == fPalette.end()) throw std::invalid_argument("the palette has no '" + colour + "'");
  return found->second;
}

Picture Painter::Thing(const std::string& name) const {
  if (name == "coin") return fCoin.Copy();
  if (name == "paw") return fPaw.Copy();
  if (fModels.Has(name)) return fModels.Get(name).alone.Copy();
  Picture thing = fEmoji.Get(name);
  if (const Row* animal = fTables.Find("animals", "picture", name)) Open(thing, EyesOf(*animal));
  return thing;
}

Picture Painter::Draw(const std::string& words, int width, int height, double scale) const {
  const Wish wish(words);
  for (const Rules* rules : {&kBoxRules, &kIconRules, &kMarkRules, &kViewRules}) {
    const auto rule = rules->find(wish.rule);
    if (rule == rules->end()) continue;
    Picture picture(width, height);
    rule->second({*this, wish, picture, scale, width / scale, height / scale});
    return picture;
  }
  throw std::invalid_argument("there is no drawing rule '" + wish.rule + "'");
}

Picture Painter::Draw(const Row& row) const {
  const std::vector<std::string> edges = Split(row.Text("size"), 'x');
  if (edges.size() != 2 || row.Number("width") <= 0) row.Fail("this needs a size such as 64x64 and a width");
  const int width = LeadingInt(edges[0]);
  return Draw(row.Text("draw"), width, LeadingInt(edges[1]), double(width) / row.Number("width"));
}

}  // namespace content
