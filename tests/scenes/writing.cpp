// Texts as labels show them, and a field to type in: Enter writes the line on the board.
#include "platform/data/BitmapFilter.h"
#include "platform/display/Image.h"
#include "platform/native/InputField.h"
#include "tests/scenes/Scene.h"

using namespace platform;

static Ref<Sprite> Label(const std::string& text, int size, std::optional<Shadow> shadow) {
  const Ref<Sprite> label = Make<Sprite>();
  const Ref<Typeface> face = Fonts::Current().typeface("Body", size, true);
  int pen = 0;
  for (const char16_t unit : Utf16(text)) {
    const Typeface::Picture picture = face->picture(unit);
    if (!picture.bitmap) continue;
    if (shadow) shadow->castBy(*picture.bitmap);
    const Ref<Image> image = Make<Image>(Make<Texture>(*picture.bitmap));
    image->setX(pen + picture.left);
    image->setY(picture.top);
    label->addChild(image);
    pen += picture.advance;
  }
  label->setTouchable(false);
  return label;
}

static void Place(const Ref<DisplayObject>& object, double x, double y, double width, double height) {
  object->setX(x);
  object->setY(y);
  object->setWidth(width);
  object->setHeight(height);
}

SCENE(writing) {
  root.addChild(Make<Quad>(4000, 4000, 0x3B7A57));
  const std::optional<Shadow> looks[] = {std::nullopt, Shadow::Outline(0), Shadow{1, 45, 0, 1, 4, 4, 2}};
  double y = 20;
  for (const int size : {12, 14, 18, 22, 48}) {
    double x = 20;
    for (const std::optional<Shadow>& look : looks) {
      const Ref<Sprite> label = Label(size < 48 ? "Egg Яйцо Αυγό 12" : "Egg Ж", size, look);
      label->setX(x);
      label->setY(y);
      root.addChild(label);
      x += 260;
    }
    y += size + 14;
  }

  const Ref<NativeStage> window = NativeStage::Current();
  const Ref<TextField> board = Make<TextField>();
  board->setFormat({.font = "Body", .size = 16, .colour = 0xFFFFFF});
  board->setWrapsWords(true);
  board->setBackground(0x24503A);
  board->SetHelperId("board");
  Place(board, 20, 260, 500, 200);
  window->addChild(board);

  const Ref<InputField> line = Make<InputField>();
  line->setFormat({.font = "Body", .size = 16});
  line->setBackground(0xFFFFFF);
  line->SetHelperId("line");
  Place(line, 20, 480, 500, 26);
  line->Keep(line->onKeyDown.add([board, line = line.get()](KeyEvent& event) {
    if (event.code != Key::ENTER) return;
    board->setText(board->text() + line->text() + "\n");
    line->setText("");
  }));
  window->addChild(line);
}
