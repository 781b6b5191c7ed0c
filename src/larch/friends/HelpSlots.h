// Places for friends who help, as tiles of a list: who has come, and who is still missing.
//
//   fHelpers = Add(HelpSlots(16), {32, 254, 500, 210});
//   ShowHelpers(*fHelpers, building->BuildHelpers(), building);
#pragma once

#include "larch/player/UniverseObject.h"
#include "larch/theme/ScreenWords.h"

namespace larch {

Ref<List> HelpSlots(double gap);

// Ids in the network: 0 for a free place, below 0 for somebody who was hired. With a building that waits for
// them, the player can hire more.
void ShowHelpers(List& slots, const std::vector<int64_t>& ids, const Ref<UniverseObject>& building = nullptr);

Ref<DisplayObject> Seam();  // between parts of a screen

}  // namespace larch
