// A blue bubble beside something: what it is, or what to do with it. Whoever opens it disposes it.
//
//   fOpen = ShowBubble(Make<HeaderCallout>(heading, body), counter);
#pragma once

#include "ui/popup/Callout.h"

namespace larch {

util::Ref<ui::Callout> ShowBubble(const util::Ref<ui::DisplayObject>& content,
                                  const util::Ref<ui::DisplayObject>& origin,
                                  const std::string& direction = ui::Callout::DIRECTION_ANY);

}  // namespace larch
