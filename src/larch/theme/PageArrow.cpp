#include "larch/theme/PageArrow.h"

#include "core/SystemCore.h"
#include "larch/theme/StyleNames.h"

namespace larch {

void TurnsPages(ui::Button& arrow, const Ref<ui::List>& row, double step) {
  arrow.Keep(arrow.OnRelease.add([row = Weak<ui::List>(row), step = core::SystemCore::Scaled(step)] {
    const Ref<ui::List> shown = row.lock();
    shown->ScrollToPosition(
        std::clamp(shown->HorizontalScrollPosition() + step, 0.0, shown->MaxHorizontalScrollPosition()),
        ui::Axis::HORIZONTAL, 0.3);
  }));
}

Ref<ui::Button> PageArrow(const Ref<ui::List>& row, double step) {
  const Ref<ui::Button> arrow = Make<ui::Button>(
      "", step < 0 ? StyleNames::BUTTON_ARROW_PREVIOUS_PINK : StyleNames::BUTTON_ARROW_NEXT_PINK);
  TurnsPages(*arrow, row, step);
  return arrow;
}

}  // namespace larch
