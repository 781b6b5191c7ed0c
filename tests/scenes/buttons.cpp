// Buttons in each of their states, above those that can be pressed.
#include "platform/display/Quad.h"
#include "platform/display/Touch.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/button/Button.h"
#include "ui/text/Label.h"

using namespace ui;
using platform::TouchPhase;

// Shows a button as if it were touched.
static void Touch(Button& button, TouchPhase phase) {
  platform::TouchEvent event({{0, phase, {}, {}, {RefTo(&button)}}});
  button.onTouch.dispatch(event);
  button.setTouchable(false);
}

static void ShowStates(Sprite& root) {
  struct Column {
    const char* caption;
    std::function<void(Button&)> bring;
  };
  const Column columns[] = {
      {"Up", [](Button&) {}},
      {"Hover", [](Button& b) { Touch(b, TouchPhase::HOVER); }},
      {"Down", [](Button& b) { Touch(b, TouchPhase::BEGAN); }},
      {"Disabled", [](Button& b) { b.SetIsEnabled(false); }},
  };
  double x = 20;
  for (const auto& [caption, bring] : columns) {
    for (const bool isSelected : {false, true}) {
      const Ref<Button> plain = Make<Button>(caption);
      const Ref<Button> hatch = Make<Button>(caption, PlainTheme::Picture(PlainTheme::Sign::EGG));
      double y = isSelected ? 110 : 20;
      for (const Ref<Button>& button : {plain, hatch}) {
        button->SetIsSelected(isSelected);
        Add(root, button, {x, y});
        bring(*button);
        y += 42;
      }
    }
    x += 150;
  }
}

static Ref<Button> AddLive(Sprite& root, const std::string& id, const std::string& caption, double x,
                           double y) {
  const Ref<Button> button = Add(root, Make<Button>(caption), {x, y});
  button->SetHelperId(id);
  return button;
}

SCENE(buttons) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));
  ShowStates(root);

  const Ref<Label> heard = Add(root, Make<Label>("…"), {20, 330});
  heard->SetHelperId("heard");
  const auto tell = [heard](const std::string& what) {
    return [heard, what] { heard->SetText(heard->Text() + " " + what); };
  };
  const Ref<Button> feed = AddLive(root, "feed", "Покормить питомца", 20, 220);
  feed->Keep(feed->OnPress.add(tell("press")));
  feed->Keep(feed->OnRelease.add(tell("release")));
  feed->Keep(feed->OnHover.add(tell("hover")));
  feed->Keep(feed->OnHoverOut.add(tell("out")));
  const Ref<Button> sound = AddLive(root, "sound", "Ήχος", 240, 220);
  sound->SetIsToggle(true);
  sound->Keep(sound->OnChange.add([tell](IToggle& toggle) { tell(toggle.IsSelected() ? "on" : "off")(); }));

  double x = 20;
  for (const char* position : {"left", "right", "top", "bottom", "leftBaseline"}) {
    const Ref<Button> button = AddLive(root, position, position, x, 270);
    button->SetIcon(Look::DEFAULT, PlainTheme::Picture(PlainTheme::Sign::EGG, 0xFFF3C4));
    button->SetIconPosition(position);
    button->SetGap(6);
    x += 130;
  }
  const Ref<Button> wide = AddLive(root, "wide", "¿Comprar?", 20, 370);
  wide->SetIcon(Look::DEFAULT, PlainTheme::Picture(PlainTheme::Sign::CHECK));
  wide->SetGap(INFINITY);
  wide->setWidth(240);
}
