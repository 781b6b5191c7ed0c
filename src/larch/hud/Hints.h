// Blue bubbles that say what the mouse is on, one at a time:
//
//   fHints->Add(fCoins, fCoins, [] { return Hints::Text{Lang("resource-coins"), …}; });
//
// The text is asked for when the bubble opens. Fingers open none, and neither does a mouse that rests.
#pragma once

#include "ui/popup/Callout.h"

namespace larch {

using namespace util;

class Hints : public Object {
 public:
  struct Text {
    std::string heading, body;
  };
  using Maker = std::function<Text()>;
  // The bubble points at the anchor.
  void Add(const Ref<ui::DisplayObject>& part, const Ref<ui::DisplayObject>& anchor, Maker text);
  void Add(const Ref<ui::DisplayObject>& part, Maker text) { Add(part, part, std::move(text)); }
  void Hide();

 protected:
  void DoDispose() override { Hide(); }

 private:
  void Show(const Ref<ui::DisplayObject>& part, const Ref<ui::DisplayObject>& anchor, const Maker& text);

  Weak<ui::DisplayObject> fPart;  // what the open one is about
  Ref<ui::Callout> fOpen;
};

}  // namespace larch
