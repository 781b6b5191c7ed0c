#include "larch/races/BuyBoostersPopup.h"

#include "larch/parts/Price.h"
#include "larch/parts/Window.h"
#include "larch/player/Pending.h"
#include "larch/racerules/RaceStorage.h"

namespace larch {

void BuyBoostersPopup::Show(const Ref<Booster>& booster) {
  Open(Make<BuyBoostersPopup>(booster),
       {Strings::Format(Lang("deed-of"), Lang("buy-lb"),
                        booster->Title() + " " + Lang("booster-booster-lb"))});
}

void BuyBoostersPopup::Initialize() {
  SetSize(Scaled(615), Scaled(300));
  Add(Text(LarchTheme::Fonts().OnPanel(LarchTheme_Font::SIZE_MEDIUM, LarchTheme_Font::ALIGN_CENTER),
           fBooster->Description()),
      {8, 8, 600, 30});
  const Ref<RaceStorage>& storage = RaceStorage::Instance();
  for (const int amount : {Booster::FEW, Booster::MANY})
    AddOffer(
        {.name = std::to_string(amount),
         .graphicId = fBooster->GraphicId(Booster::SIZE_LARGE),
         .count = std::to_string(amount),
         .cost = *fBooster->GetCost(amount),
         .buy = [=, id = fBooster->Id](const auto& done) { storage->PurchaseBooster(id, amount, done); }});
  const Booster::Pack pack = Booster::PackOf(fBooster->IsLarge());
  AddOffer({.name = "pack",
            .graphicId = fBooster->IsLarge() ? LarchTheme::BOOSTER_ID_8() : LarchTheme::BOOSTER_ID_7(),
            .count = "1",
            .note = Lang("get-lb") + " " + std::to_string(Booster::MANY) + " " + Lang("of-each-lb"),
            .cost = pack.cost,
            .buy = [=](const auto& done) { storage->PurchaseBoosters(pack, done); }});
  Keep(Pending::OnChange().add([this] { Invalidate(); }));
}

void BuyBoostersPopup::AddOffer(const Offer& offer) {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  const double left = 10 + 205 * double(fButtons.size()), top = 44;
  Add(Make<PanelMultiSkin>(), {left, top, 185, 240});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {left + 7, top + 7, 171, 170});
  Add(Make<DynamicSprite>(Booster::IconUrl(offer.graphicId), Booster::IconId(offer.graphicId)),
      {left + 17, top + 12, 150, 150});
  Add(Make<NineSliceImage>(LarchTheme::BUTTON_ROUNDED_SKIN_54x54_PINK_UP_TEXTURES),
      {left + 122, top + 2, 60, 40});
  Add(Text(fonts.LabelMediumBlueStrokeCenterTF, "x " + offer.count), {left + 122, top + 11, 60, 24});
  Add(Text(fonts.LabelMediumWhiteStrokeCenterTF, offer.note), {left + 7, top + 150, 171, 24});
  const Ref<Button> buy =
      Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_32x32_GREEN), {left + 7, top + 190, 171, 38});
  buy->SetHelperId("buy-boosters-" + offer.name);
  ShowPrice(*buy, Lang("buy-for-lb"), offer.cost);
  Keep(buy->OnRelease.add([this, buy = offer.buy] {
    if (!RaceStorage::IsPurchasing()) buy(WhileAlive(this, [this](bool) { Close(); }));
  }));
  fButtons.push_back(buy);
}

void BuyBoostersPopup::Draw() {
  for (const Ref<Button>& button : fButtons) button->SetIsEnabled(!RaceStorage::IsPurchasing());
}

}  // namespace larch
