// A screen of 300 controls: at rest it costs what an empty one does, and a changed label costs one drawing.
#include <SFML/Graphics.hpp>

#include "bench/Allocations.h"
#include "bench/Compare.h"
#include "platform/Runtime.h"
#include "platform/display/Display.h"
#include "tests/platform/text/Faces.h"
#include "ui/ValidationQueue.h"
#include "ui/text/Label.h"

using namespace ui;

struct Screen {
  explicit Screen(int count) {
    platform::Fonts::Current().add("Body", FontFile("DejaVuSans.ttf"));
    platform::Display::Current().start({0, 0, 800, 600}, [this] { return root; });
    Tick();
    for (int i = 0; i < count; ++i) {
      const Ref<Label> label = Make<Label>("Label " + std::to_string(i));
      label->SetTF(format);
      root->addChild(label);
      labels.push_back(label);
    }
    Tick(10);
  }
  void Tick(int count = 1) {
    Context::Use turn(context);
    for (int i = 0; i < count; ++i) platform::Runtime::Current().advance(17);
  }
  void Change(int count) {
    Context::Use turn(context);
    for (int i = 0; i < count; ++i)
      labels[size_t(i)]->SetText(std::to_string(++number) + " eggs in the nest");
    platform::Runtime::Current().advance(17);
  }
  int64_t Drawn() {
    Context::Use turn(context);
    return ValidationQueue::Current()->Drawn();
  }

  Context context;
  Context::Use making{context};
  Ref<Sprite> root = Make<Sprite>();
  Ref<BitmapTextFormat> format = Make<BitmapTextFormat>("Body", 16);
  std::vector<Ref<Label>> labels;
  int number = 0;
};

static int64_t AllocationsOf(Screen& screen) {
  return bench::AllocationsOf([&] { screen.Tick(100); });
}

int main() {
  constexpr int kCount = 300;
  Screen empty(0), full(kCount);
  int64_t drawn = full.Drawn();
  bench::Expect(AllocationsOf(full) == AllocationsOf(empty), "a resting screen allocates nothing");
  bench::Expect(full.Drawn() == drawn, "a resting screen draws no control");
  full.Change(1);
  bench::Expect(full.Drawn() == drawn + 1, "one changed label draws one label");

  bench::Compare(
      "300 controls at rest", 1.1, [&] { full.Tick(1000); }, "an empty stage", [&] { empty.Tick(1000); });
  bench::Compare(
      "one label of 300 changes", 0.02, [&] { full.Change(1); }, "all of them", [&] { full.Change(kCount); });

  sf::Font font;
  font.loadFromFile("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf");
  std::vector<sf::Text> texts(kCount, sf::Text("", font, 16));
  bench::Compare(
      "300 labels change", 1, [&] { full.Change(kCount); }, "SFML",
      [&] {
        for (sf::Text& text : texts) {
          text.setString(std::to_string(++full.number) + " eggs in the nest");
          text.getLocalBounds();
        }
      });
}
