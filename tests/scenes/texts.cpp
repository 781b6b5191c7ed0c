// Every kind of text: outlines and shadows, three alphabets, wrapped, aligned, cut and disabled.
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/text/Label.h"

using namespace ui;

static Ref<Label> Write(Sprite& root, const std::string& text, double x, double y,
                        const Ref<BitmapTextFormat>& format) {
  const Ref<Label> label = Make<Label>(text);
  label->SetTF(format);
  label->setX(x);
  label->setY(y);
  root.addChild(label);
  return label;
}

static void Frame(Sprite& root, double x, double y, double width, double height) {
  const Ref<platform::Quad> ground = Make<platform::Quad>(width, height, 0x2B5C46);
  ground->setX(x);
  ground->setY(y);
  root.addChild(ground);
}

SCENE(texts) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));
  BitmapTextFormat::RegisterFontShadow(1, {1, 45, 0, 1, 2, 1, 1});
  BitmapTextFormat::RegisterFontShadow(2, {1, 45, 0, 1, 4, 4, 2});
  BitmapTextFormat::RegisterFontShadow(3, {1, 90, 0, 1, 4, 4, 3.5});

  double y = 12;
  for (const int size : {11, 14, 18, 24}) {
    double x = 16;
    for (int look = 0; look < 5; ++look) {
      const std::optional<uint32_t> outline = look == 1 ? std::optional(0x4F3F02) : std::nullopt;
      const int shadow = std::max(0, look - 1);
      const auto format =
          Make<BitmapTextFormat>("Body", size, 0xFFFFFF, "left", look % 2 == 1, false, outline, shadow);
      Write(root, size < 18 ? "Egg Яйцо Αυγό" : "Яйцо ¡Ñ!", x, y, format);
      x += 156;
    }
    y += size + 12;
  }

  const std::string story =
      "Покорми питомца, и он подрастёт. Τάισε το ζωάκι σου! ¿Quién ganó la carrera? One pet, two pets, a "
      "nest.";
  double x = 16;
  for (const std::string align : {"left", "center", "right"}) {
    Frame(root, x, 130, 240, 100);
    const Ref<Label> label = Write(root, story, x, 130, PlainTheme::Text(16, 0xFFF3C4, align));
    label->SetWordWrap(true);
    label->setWidth(240);
    x += 256;
  }

  Frame(root, 16, 250, 160, 16);
  Write(root, "A name that is much too long", 16, 250, PlainTheme::Text())->SetMaxWidth(160);
  Frame(root, 100, 310, 1, 16);
  Write(root, "centred about a line", 100, 310, PlainTheme::Text(16, 0xFFFFFF, "center"))->setWidth(0);
  const Ref<Label> disabled = Write(root, "disabled", 200, 250, PlainTheme::Text());
  disabled->SetDisabledTextFormat(PlainTheme::Text(16, 0x9DB8A9));
  disabled->SetIsEnabled(false);
  Write(root, "larger than its format", 300, 246, PlainTheme::Text())->SetExplicitSize(24);
  const Ref<Sprite> between = Make<Sprite>();
  between->setX(0.5);
  between->setY(0.3);
  root.addChild(between);
  Write(*between, "sharp between pixels", 16, 280, PlainTheme::Text(14));
  Write(root, "two\nlines", 200, 280, PlainTheme::Text(14));
  Write(root, "gqjpy ÀÉ ЙЁ Ώ 0123456789 €£¥ @#%&", 300, 280, PlainTheme::Text(20));
}
