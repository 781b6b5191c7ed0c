#include "larch/rules/LikeOffer.h"

#include "core/SystemCore.h"
#include "larch/data/GameSettings.h"
#include "larch/data/IScreens.h"
#include "larch/data/Pending.h"
#include "larch/data/PlayerUnits.h"
#include "larch/data/Questions.h"
#include "larch/rules/Greeting.h"

namespace larch {

bool LikeOffer::OwnsOfferPet() { return PlayerUnits::Instance()->OwnsUnit(Settings().LikeOfferUnitId); }

void LikeOffer::Present() {
  if (!OwnsOfferPet() && Ask().IsTutorialComplete() && GreetsWithOffers() && !core::SystemCore::IsMobile())
    Screens().ShowLikeOffer();
}

void LikeOffer::AwardUnit() {
  const Ref<Pending> awarding = OwnsOfferPet() ? nullptr : Pending::Begin("like-offer");
  if (awarding) PlayerUnits::AwardUnit(Settings().LikeOfferUnitId, [awarding](bool) {});
}

}  // namespace larch
