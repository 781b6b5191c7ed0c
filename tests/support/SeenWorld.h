// The things of the world as the player sees them, by number: comparable with another view of the same world,
// or the same one after a restart. What only time changes is left out.
#pragma once

#include "larch/world/Cosmos.h"
#include "larch/world/Resident.h"

inline std::map<int, std::string> SeenWorld(const larch::Cosmos& cosmos) {
  std::map<int, std::string> things;
  for (const auto& thing : larch::PlayerWorld::Instance()->All()) {
    const util::Ref<larch::UniverseIso> iso = cosmos.View()->Find(thing->HashId);
    if (!iso) continue;
    const auto& parts = iso->Components();
    const auto pets = std::count_if(parts.begin(), parts.end(), [](const util::Ref<iso::IComponent>& part) {
      return util::As<larch::Resident>(part) != nullptr;
    });
    std::ostringstream seen;
    seen << iso->HelperId() << " " << iso->BuildingRef()->IsoUrl() << (iso->IsMirrored() ? " mirrored" : "")
         << " at " << iso->x() << ", " << iso->y() << ", " << iso->AbsoluteDepth() << ", alpha "
         << iso->alpha() << ", pets " << pets;
    things[thing->HashId] = seen.str();
  }
  return things;
}
