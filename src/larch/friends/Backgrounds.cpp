#include "larch/friends/Backgrounds.h"

#include "base/text/Strings.h"
#include "larch/player/PlayerWorld.h"
#include "larch/records/ContentUrl.h"

namespace larch {

using base::Strings;

std::string Backgrounds::GetBackgroundUrl(int id) { return ContentUrl(Strings::Format("!bg/{0:0000}", id)); }
std::string Backgrounds::GetIconUrl(int id) { return ContentUrl(Strings::Format("!bg/{0:0000}-ico", id)); }

Ref<UniverseObject> Backgrounds::PhotoHutRef() {
  for (int level = Building::PHOTO_HUT_1; level <= Building::PHOTO_HUT_3; ++level)
    if (const auto huts = PlayerWorld::Instance()->GetByBuildingId(level); !huts.empty()) return huts.front();
  return nullptr;
}

int Backgrounds::PetSlotsOf(const Building& hut) {
  return hut.ResourceUses().AmountOf(ResourceUseType::SLOTS, CResource::UNIT_SLOT);
}
int Backgrounds::PetSlots() {
  const Ref<UniverseObject> hut = PhotoHutRef();
  return hut ? PetSlotsOf(*hut->BuildingRef()) : 0;
}

}  // namespace larch
