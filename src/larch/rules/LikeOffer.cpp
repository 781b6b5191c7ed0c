#include "larch/rules/LikeOffer.h"

#include "core/SystemCore.h"
#include "larch/data/GameSettings.h"
#include "larch/data/IScreens.h"
#include "larch/data/PlayerUnits.h"
#include "larch/data/Questions.h"
#include "larch/rules/Greeting.h"

namespace larch {

bool LikeOffer::OwnsOfferPet() { return PlayerUnits::Instance()->OwnsUnit(Settings().LikeOfferUnitId); }

void LikeOffer::Present() {
  if (!OwnsOfferPet() && Ask().IsTutorialComplete() && !core::SystemCore::IsMobile())
    GreetWith([] { Screens().ShowLikeOffer(); });
}

void LikeOffer::AwardUnit() { PlayerUnits::AwardFirstUnit(Settings().LikeOfferUnitId); }

}  // namespace larch
