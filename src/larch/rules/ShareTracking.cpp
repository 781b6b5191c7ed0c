#include "larch/rules/ShareTracking.h"

namespace larch {

std::string EShareTrackingType::GetGroupNameByTypeId(int type) {
  switch (type) {
    case NONE: return "none";
    case UNIT: return "unit";
    case BUILDING: return "building";
    case LOST_ITEM_FOUND: return "lost-item-found";
    case TOURNAMENT: return "tournament";
    case LEAGUE: return "league";
    default: return "";
  }
}

int GetShareType(const Bytes& payload) {
  int type = 0;
  Guard(Log::LEVEL_WARNING,
        "Failed to extract sharetype error=", [&] { type = Make<AnyTrackingData>(payload)->ShareTypeId; });
  return type;
}

}  // namespace larch
