// Whether all texts on the stage can be read: none cut, none out of its window or button, none over another.
#pragma once

#include <set>

#include "platform/display/Display.h"
#include "platform/display/Stage.h"
#include "ui/button/Button.h"
#include "ui/image/NineSliceImage.h"
#include "ui/text/BitmapTextRenderer.h"

class Layout {
 public:
  // What is wrong, a line each.
  static std::set<std::string> Faults() {
    Layout layout;
    for (const util::Ref<platform::DisplayObject>& layer : platform::Display::Current().stage()->children()) {
      layout.fTexts.clear();  // windows may lie above texts
      layout.Look(*layer, layout.fWindow, layout.fWindow, nullptr);
      layout.Compare();
    }
    return layout.fFaults;
  }

 private:
  using Rect = platform::Rect;
  struct Text {
    std::string says;
    Rect ink;
  };
  static constexpr double kSlack = 2;  // shadows and outlines

  static bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x - kSlack && inner.right() <= outer.right() + kSlack &&
           inner.y >= outer.y - kSlack && inner.bottom() <= outer.bottom() + kSlack;
  }

  // `view` is what is seen of the object, as lists scroll; `window` what it must not leave.
  void Look(platform::DisplayObject& object, Rect view, Rect window, const ui::Button* button) {
    if (!object.visible() || object.alpha() == 0) return;
    if (dynamic_cast<const ui::NineSliceImage*>(&object)) Cover(object.getBounds(nullptr).intersection(view));
    if (const auto text = dynamic_cast<const ui::BitmapTextRenderer*>(&object))
      Read(*text, view, window, button);
    const auto container = dynamic_cast<const platform::Container*>(&object);
    if (!container) return;
    if (const auto& clip = container->clipRect())
      view = view.intersection(container->getMatrix(nullptr).boundsOf(*clip));
    if (dynamic_cast<const ui::Popup*>(&object)) window = object.getBounds(nullptr);
    if (const auto inner = dynamic_cast<const ui::Button*>(&object)) button = inner;
    for (const util::Ref<platform::DisplayObject>& child : container->children())
      Look(*child, view, window, button);
  }

  // Where its letters are, in its own coordinates.
  static Rect InkOf(const ui::BitmapTextRenderer& text) {
    const ui::BitmapTextFormat& format = *text.TF();
    int size = text.ExplicitSize().value_or(int(format.Size));
    const auto written = [&] {
      return ui::TextBlock(text.Text(), {format.FontOf(size), format.LetterSpacing},
                           text.WordWrap() ? text.width() + 0.1 : ui::TextBlock::kEndless);
    };
    ui::TextBlock block = written();
    const platform::Point real = text.MeasureText();
    while (text.IsFitting() && size > 8 && (block.width() > real.x + 1 || block.height() > real.y + 1))
      --size, block = written();  // as small as it was made to fit
    const double part = format.Align == "center" ? 0.5 : format.Align == "right" ? 1 : 0;
    if (part > 0) block.Align(part, text.width());
    Rect ink;
    for (const auto& [glyph, x, y] : block.glyphs()) {
      const Rect letter = {x + glyph->place.x, y + glyph->place.y, glyph->place.width, glyph->place.height};
      if (!letter.isEmpty()) ink = ink.isEmpty() ? letter : ink.united(letter);
    }
    return ink;
  }

  void Read(const ui::BitmapTextRenderer& text, const Rect& view, const Rect& window,
            const ui::Button* button) {
    if (text.Text().empty()) return;
    if (!text.TF()) return void(fFaults.insert("\"" + text.Text() + "\" has no font"));
    const Rect own = InkOf(text), ink = text.getMatrix(nullptr).boundsOf(own);
    if (own.isEmpty() || !Holds(view, ink)) return;
    const std::string says = "\"" + text.Text() + "\"";
    if (!text.WordWrap() && own.width > text.MaxWidth() + kSlack) fFaults.insert(says + " is cut short");
    if (!Holds(window, ink)) fFaults.insert(says + " leaves its window");
    if (button && !Holds(button->getBounds(nullptr), ink)) fFaults.insert(says + " leaves its button");
    fTexts.push_back({says, ink});
  }

  // What is drawn after a text, and isn't see-through.
  void Cover(const Rect& panel) {
    for (const Text& text : fTexts) {
      const Rect common = text.ink.intersection(panel);
      if (common.width > 2 * kSlack && common.height > 0.4 * text.ink.height)
        fFaults.insert(text.says + " lies under a panel");
    }
  }

  // Letters fill the middle of their line.
  void Compare() {
    for (size_t i = 0; i < fTexts.size(); ++i)
      for (size_t j = 0; j < i; ++j) {
        const Rect &one = fTexts[i].ink, &other = fTexts[j].ink, common = one.intersection(other);
        if (common.width > kSlack && common.height > 0.4 * std::min(one.height, other.height))
          fFaults.insert(fTexts[j].says + " lies under " + fTexts[i].says);
      }
  }

  const Rect fWindow{0, 0, platform::Display::Current().stage()->width(),
                     platform::Display::Current().stage()->height()};
  std::vector<Text> fTexts;
  std::set<std::string> fFaults;
};
