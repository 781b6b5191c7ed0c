#include "larch/hud/HeaderOffers.h"

#include "base/text/LocalizationManager.h"
#include "base/text/Strings.h"
#include "beacon/BeaconClient.h"
#include "beacon/payments/CashOfferManager.h"
#include "larch/data/GlobalEvents.h"
#include "larch/data/IScreens.h"
#include "larch/theme/LarchTheme.h"
#include "ui/Words.h"

namespace larch {

void HeaderOffers::Construct() {
  Container::Construct();
  fDeal = ui::Add(*this, Make<ui::Button>("", LarchTheme::BUTTON_GEMS_OFFER), {337, 0, 98, 60});
  fHints->Add(fDeal, [] { return Hints::Text{base::Lang("unit-category-offer-lb"), ""}; });
  Keep(fDeal->OnRelease.add([] { Screens().ShowSpecialGemDealPopup(); }));
  fTime = ui::Add(*this, ui::Text(LarchTheme::Fonts().LabelSmallWhiteStrokeCenterTF), {370, 24, 62});
  Keep(fSeconds.onTick.add([this] { Count(); }));
  ui::Show(false, {fDeal, fTime});
  Keep(GlobalEvents::OnTutorialChanged().add([this] { Await(); }));
  // Offers begin with the game, right after all that is on the screen.
  platform::Runtime::Current().post(WhileAlive(this, [this] { Await(); }));
}

// There are deals on Facebook, and not before the tutorial is over.
void HeaderOffers::Await() {
  const Ref<beacon::CashOfferManager>& offers = beacon::CashOfferManager::Instance();
  if (!offers || beacon::BeaconClient::NetworkId() != beacon::Network::FACEBOOK) return;
  fComing = offers->OnOffer.add(WhileAlive(this, [this] { ShowSpecialOffer(); }));
  if (offers->HasOffer()) ShowSpecialOffer();
}

int HeaderOffers::OfActiveOffer() {
  const Ref<beacon::CashOfferManager>& offers = beacon::CashOfferManager::Instance();
  return offers && offers->ActiveOffer() ? offers->ActiveOffer()->ExpiresInSeconds() : 0;
}

void HeaderOffers::ShowSpecialOffer(SecondsLeft left) {
  fLeft = std::move(left);
  fSeconds.start();
  Count();
}

void HeaderOffers::Count() {
  const int left = fLeft();
  ui::Show(left > 0, {fDeal, fTime});
  fTime->SetText(base::Strings::SecondsToLitShort(left));
  if (left <= 0) fSeconds.stop();
}

}  // namespace larch
