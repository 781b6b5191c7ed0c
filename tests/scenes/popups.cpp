// Windows that open each other, a question, and bubbles that point at what they explain.
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/popup/Dialog.h"

using namespace ui;

static Ref<Button> AddButton(Container& to, const std::string& id, const std::string& caption, double x,
                             double y, std::function<void()> act) {
  const Ref<Button> button = ui::Add(to, Make<Button>(caption), {x, y});
  button->SetHelperId(id);
  button->Keep(button->OnRelease.add(std::move(act)));
  return button;
}

static Ref<Label> Write(const std::string& text, uint32_t colour) {
  const Ref<Label> label = Make<Label>(text);
  label->SetTF(PlainTheme::Text(16, colour));
  return label;
}

// Opens another one of its kind, each a little smaller.
class NestScreen : public Screen {
 public:
  explicit NestScreen(int depth) : fDepth(depth) {}
  void Open() { ShowAsFormModal("Nest " + std::to_string(fDepth), true, "nest-" + std::to_string(fDepth)); }

 protected:
  void Initialize() override {
    SetSize(360 - 30 * fDepth, 130);
    const std::string depth = std::to_string(fDepth);
    Add(Write("Три яйца ждут тепла.", 0x2B3A33), {16, 0});
    AddButton(*this, "deeper-" + depth, "Look deeper", 16, 40,
              [this] { Make<NestScreen>(fDepth + 1)->Open(); });
    AddButton(*this, "close-" + depth, "Close", 16, 80, [this] { Close(); });
    AddButton(*this, "all-" + depth, "Close all", 96, 80, [] { PopUpManager::CloseAllPopups(); });
    fBackButtonHandler = [this] { Close(); };
  }

 private:
  const int fDepth;
};

static void Explain(Container& root, const std::string& id, const std::string& direction, double x,
                    double y) {
  const Ref<Button> button = AddButton(root, id, direction, x, y, [] {});
  button->SetCalloutFactory([direction](Button& origin) -> Ref<DisplayObject> {
    return Callout::Show(Write("Feed me, I am " + direction, 0x2B3A33), RefTo(&origin),
                         {.Direction = direction, .IsModal = false});
  });
}

SCENE(popups) {
  PlainTheme::Start();
  PopUpManager::OverlayFactory() = [] {
    const Ref<DisplayObject> shade = Make<platform::Quad>(100, 100, 0);
    shade->setAlpha(0.5);
    return shade;
  };
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));

  const Ref<Label> answer = Add(root, Make<Label>("…"), {20, 70});
  answer->SetHelperId("answer");
  AddButton(root, "nest", "Open the nest", 20, 20, [] { Make<NestScreen>(0)->Open(); });
  AddButton(root, "sell", "Продать питомца", 180, 20, [answer] {
    Dialog::Show(
        {"Sell", "Yes", "No", "Do you want to sell Μαρία, your oldest pet, for 200 coins?"},
        [answer](Dialog&, bool isYes) { answer->SetText(isYes ? "yes" : "no"); }, "question");
  });

  Explain(root, "any", "any", 20, 120);
  Explain(root, "up", "up", 120, 300);
  Explain(root, "down", "down", 220, 300);
  Explain(root, "left", "left", 420, 300);
  Explain(root, "right", "right", 520, 300);
  Explain(root, "corner", "any", 730, 560);
}
