#include "larch/theme/Bubble.h"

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

}  // namespace larch
