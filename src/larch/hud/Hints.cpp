#include "larch/hud/Hints.h"

#include "larch/theme/Bubble.h"
#include "larch/theme/HeaderCallout.h"
#include "platform/display/Touch.h"

namespace larch {

using platform::TouchEvent, platform::TouchPhase;
using ui::Callout, ui::DisplayObject;

void Hints::Add(const Ref<DisplayObject>& part, const Ref<DisplayObject>& anchor, Maker text) {
  const auto hear = [this, part = part.get(), anchor = Weak<DisplayObject>(anchor),
                     text](const TouchEvent& event) {
    const platform::Touch* mouse = event.touchOn(*part, TouchPhase::HOVER);
    if (mouse && mouse->now != mouse->before)
      Show(RefTo(part), anchor.lock(), text);
    else if (!mouse && fPart.lock().get() == part)
      Hide();
  };
  part->Keep(part->onTouch.add(WhileAlive(this, hear)));
}

void Hints::Show(const Ref<DisplayObject>& part, const Ref<DisplayObject>& anchor, const Maker& text) {
  if (fOpen && !fOpen->isDisposed() && fPart.lock() == part) return;
  Hide();
  fPart = part;
  const auto [heading, body] = text();
  fOpen = ShowBubble(Make<HeaderCallout>(heading, body), anchor);
}

void Hints::Hide() {
  fPart = {};
  if (const Ref<Callout> open = std::exchange(fOpen, nullptr)) open->dispose();
}

}  // namespace larch
