#include "tests/scenes/plain/PlainTheme.h"

#include "platform/data/Bitmap.h"
#include "platform/display/Display.h"
#include "ui/button/Button.h"
#include "ui/text/Label.h"
#include "ui/text/TextInput.h"

using namespace ui;

void PlainTheme::Start() {
  struct Statics {
    Ref<PlainTheme> theme = Make<PlainTheme>(platform::Display::Current().stage());
  };
  Context::Of<Statics>();
}

Ref<BitmapTextFormat> PlainTheme::Text(double size, uint32_t colour, const std::string& align) {
  return Make<BitmapTextFormat>("Body", size, colour, align);
}

// How much of a pixel lies inside an edge, by its distance.
static uint32_t Cover(double distance) { return uint32_t(std::clamp(distance + 0.5, 0.0, 1.0) * 255 + 0.5); }

Ref<NineSliceTextures> PlainTheme::Panel(uint32_t rgb, int radius) {
  const int size = 2 * radius + 2;
  const uint32_t edge = rgb >> 1 & 0x7F7F7F;
  platform::Bitmap picture(size, size, edge);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const auto beyond = [&](int v) { return std::max({radius - v - 0.5, v + 0.5 - (size - radius), 0.0}); };
      const double inside = radius - std::hypot(beyond(x), beyond(y));
      picture.row(y)[x] = platform::Over(Cover(inside) << 24 | edge, Cover(inside - 1) << 24 | rgb);
    }
  }
  return Make<NineSliceTextures>(Make<Texture>(picture), Rect{double(radius), double(radius), 2, 2});
}

// From a line of some width.
static double InStroke(const Point& at, const Point& from, const Point& to, double width) {
  const double dx = to.x - from.x, dy = to.y - from.y;
  const double along =
      std::clamp(((at.x - from.x) * dx + (at.y - from.y) * dy) / (dx * dx + dy * dy), 0.0, 1.0);
  return width / 2 - std::hypot(at.x - from.x - along * dx, at.y - from.y - along * dy);
}

static double Inside(PlainTheme::Sign sign, const Point& at) {
  if (sign == PlainTheme::Sign::CHECK)
    return std::max(InStroke(at, {3.5, 8.5}, {6.5, 12}, 2.5), InStroke(at, {6.5, 12}, {12.5, 4}, 2.5));
  if (sign == PlainTheme::Sign::CROSS)
    return std::max(InStroke(at, {4, 4}, {12, 12}, 2.5), InStroke(at, {12, 4}, {4, 12}, 2.5));
  return 7.5 - std::hypot((at.x - 8) * (at.y < 9 ? 1.4 - at.y / 45 : 1.2),
                          at.y < 9 ? (at.y - 9) * 0.85 : (at.y - 9) * 1.1);
}

Ref<platform::Image> PlainTheme::Picture(Sign sign, uint32_t rgb) {
  struct Drawn {
    std::map<Sign, Ref<Texture>> textures;
  };
  Ref<Texture>& texture = Context::Of<Drawn>().textures[sign];
  if (!texture) {
    platform::Bitmap picture(16, 16, 0);
    for (int y = 0; y < 16; ++y)
      for (int x = 0; x < 16; ++x)
        picture.row(y)[x] = Cover(Inside(sign, {x + 0.5, y + 0.5})) << 24 | 0xFFFFFF;
    texture = Make<Texture>(picture);
  }
  const Ref<platform::Image> image = Make<platform::Image>(texture);
  image->setColour(rgb);
  return image;
}

void PlainTheme::Construct() {
  AddedWatcher::Construct();
  StyleTexts();
  StyleButtons();
}

void PlainTheme::StyleTexts() {
  const auto text = [format = Text()](BitmapTextRenderer& renderer) {
    if (!renderer.TF()) renderer.SetTF(format);
  };
  SetInitializerForClass<BitmapTextRenderer>(text);
  SetInitializerForClass<Label>(text);
  SetInitializerForClass<TextInput>([](TextInput& input) {
    input.SetBackgroundSkin(Make<NineSliceImage>(Panel(0xE4EFE9)));
    input.SetBackgroundFocusedSkin(Make<NineSliceImage>(Panel(0xFFFFFF)));
    input.SetBackgroundDisabledSkin(Make<NineSliceImage>(Panel(0x8FAA9C)));
    input.SetPadding(4);
    input.TextEditorProperties()->Set("FontFamily", "Body");
    input.TextEditorProperties()->Set("FontSize", 16);
    input.TextEditorProperties()->Set("Color", 0x20352B);
  });
}

void PlainTheme::StyleButtons() {
  SetInitializerForClass<Button>([](Button& button) {
    constexpr std::pair<Look, uint32_t> colours[] = {
        {Look::DEFAULT, 0x2F6FB0},
        {Look::HOVER, 0x4A8ED3},
        {Look::DOWN, 0x1F4C7A},
        {Look::DISABLED, 0x7E8F88},
        {Look::DEFAULT_SELECTED, 0xC9821A},
        {Look::SELECTED_HOVER, 0xE39C33},
        {Look::SELECTED_DOWN, 0x8F5A0C},
        {Look::SELECTED_DISABLED, 0x9C8F78},
    };
    for (const auto& [look, colour] : colours) button.SetSkin(look, Make<NineSliceImage>(Panel(colour)));
    button.SetPaddings(6, 12, 6, 12);
    button.LabelProperties()->Set("TF", Ref<Object>(Text()));
    button.LabelProperties(Look::DISABLED)->Set("TF", Ref<Object>(Text(16, 0xC9D4CF)));
  });
}
