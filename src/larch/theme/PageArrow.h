// An arrow beside a row of tiles, which moves it by so much, in reference units: backwards below 0. Devices
// need none, since there one pushes the row.
//
//   Add(PageArrow(fPacks, -2 * kPitch), {8, 200});
#pragma once

#include "ui/list/List.h"

namespace larch {

util::Ref<ui::Button> PageArrow(const util::Ref<ui::List>& row, double step);
void TurnsPages(ui::Button& arrow, const util::Ref<ui::List>& row, double step);  // one that looks otherwise

}  // namespace larch
