#include "tests/scenes/plain/PlainTheme.h"

#include "platform/data/Bitmap.h"
#include "platform/display/Display.h"
#include "ui/Label.h"
#include "ui/TextInput.h"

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

Ref<NineSliceTextures> PlainTheme::Panel(uint32_t rgb, int radius) {
  const int size = 2 * radius + 2;
  const uint32_t edge = rgb >> 1 & 0x7F7F7F;
  platform::Bitmap picture(size, size, edge);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const auto beyond = [&](int v) { return std::max({radius - v - 0.5, v + 0.5 - (size - radius), 0.0}); };
      const double inside = radius - std::hypot(beyond(x), beyond(y));
      const auto cover = [](double distance) {
        return uint32_t(std::clamp(distance + 0.5, 0.0, 1.0) * 255 + 0.5);
      };
      picture.row(y)[x] = platform::Over(cover(inside) << 24 | edge, cover(inside - 1) << 24 | rgb);
    }
  }
  return Make<NineSliceTextures>(Make<Texture>(picture), Rect{double(radius), double(radius), 2, 2});
}

void PlainTheme::Construct() {
  AddedWatcher::Construct();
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
