// A blue bubble beside something, for what the mouse is on. Whoever opens it disposes it.
//
//   fOpen = ShowBubble(Make<HeaderCallout>(heading, body), counter);
#pragma once

#include "ui/popup/Callout.h"

namespace larch {

util::Ref<ui::Callout> ShowBubble(const util::Ref<ui::DisplayObject>& content,
                                  const util::Ref<ui::DisplayObject>& origin);

}  // namespace larch
