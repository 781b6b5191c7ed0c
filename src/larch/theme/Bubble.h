// A blue bubble beside something: what it is, or what to do with it. The code that opens it disposes it.
//
//   fOpen = ShowBubble(Make<HeaderCallout>(heading, body), counter);
#pragma once

#include "ui/button/Button.h"
#include "ui/popup/Callout.h"

namespace larch {

util::Ref<ui::Callout> ShowBubble(const util::Ref<ui::DisplayObject>& content,
                                  const util::Ref<ui::DisplayObject>& origin,
                                  const std::string& direction = ui::Callout::DIRECTION_ANY);

// What a button does that only has a picture; none without a heading.
//
//   button->SetCalloutFactory(HintOf(element->Name()));
ui::Button::CalloutMaker HintOf(const std::string& heading, const std::string& text = "");

}  // namespace larch
