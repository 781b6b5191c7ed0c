#include "larch/theme/Bubble.h"

#include "larch/theme/HeaderCallout.h"
#include "larch/theme/StyleNames.h"

namespace larch {

Ref<ui::Callout> ShowBubble(const Ref<ui::DisplayObject>& content, const Ref<ui::DisplayObject>& origin,
                            const std::string& direction) {
  return ui::Callout::Show(content, origin, {.Direction = direction, .IsModal = false, .Factory = [] {
                                               const Ref<ui::Callout> bubble = Make<ui::Callout>();
                                               bubble->NamesList().Add(StyleNames::CALLOUT_BLUE);
                                               return bubble;
                                             }});
}

ui::Button::CalloutMaker HintOf(const std::string& heading, const std::string& text) {
  if (heading.empty()) return nullptr;
  return [=](ui::Button& button) { return ShowBubble(Make<HeaderCallout>(heading, text), RefTo(&button)); };
}

}  // namespace larch
