#include "larch/market/WeeklyOfferScreen.h"

#include "larch/parts/Price.h"
#include "larch/player/Pending.h"
#include "larch/rules/Offers.h"
#include "larch/theme/Bubble.h"
#include "larch/theme/HeaderCallout.h"

namespace larch {

// ---- One of its lost things

class OfferTile : public UIControl {
 public:
  static constexpr double WIDTH = 100, HEIGHT = 150;
  explicit OfferTile(int kind) : fKind(kind) {}

  void ShowThing();

 protected:
  void Initialize() override;

 private:
  static Offers& Of() { return *Offers::Instance(); }
  Ref<Button> AddButton(Literal style, const std::string& id, const ui::At& at, std::function<void()> press);

  const int fKind;
  Ref<DynamicSprite> fPicture;
  Ref<Label> fCount, fInfo;
  Ref<DisplayObject> fBubble, fTick;
  Ref<Button> fAbout, fBuy, fAct;  // the first shows nothing, it is there for the mouse
};

void OfferTile::Initialize() {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  const bool isDevice = SystemCore::IsMobile();
  SetSize(Scaled(WIDTH), Scaled(HEIGHT));
  Add(Make<NineSliceImage>(LarchTheme::Instance()->TileBackground()), {0, 0, WIDTH, 140});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {2, 2, WIDTH - 4, 85});
  fPicture = Add(Make<DynamicSprite>(), {14, 8, 72, 72});
  fAbout = Add(Make<Button>("", LarchTheme::BUTTON_NO_INITIALIZER), {0, 0, WIDTH, 88});
  fBubble =
      Add(Make<NineSliceImage>(LarchTheme::BUTTON_ROUNDED_SKIN_46x46_BLUE_UP_TEXTURES), {58, -6, 48, 46});
  fCount = Add(Text(fonts.LabelSmallWhiteStrokeCenterTF), {60, 8, 44, 20});
  fTick = Add(DynamicSprite::Get("ui", LarchTheme::ICON_QUEST_COMPLETE_TICK), {2, 2});
  const double button = isDevice ? 28 : 22;
  fInfo = Add(Text(fonts.OnPanel(LarchTheme_Font::SIZE_SMALL, LarchTheme_Font::ALIGN_CENTER)),
              {4, 87, WIDTH - 8, isDevice ? 28. : 18.});
  fAct = AddButton(LarchTheme::BUTTON_ROUNDED_22x22_PINK, "offer-act-",
                   {-5, isDevice ? 94. : 106., 110, button}, [this] { Offers::ExecAction(fKind); });
  fBuy = AddButton(LarchTheme::BUTTON_ROUNDED_22x22_GREEN, "offer-buy-",
                   {14, isDevice ? 124. : 129., 72, button}, [this] { Of().Buy(fKind); });
  ShowPrice(*fBuy, "", CResourceItem{CResource::CASH, -Of().GetCostPerItem(fKind)}, CResource::SIZE_16X16);
}

Ref<Button> OfferTile::AddButton(Literal style, const std::string& id, const ui::At& at,
                                 std::function<void()> press) {
  const Ref<Button> button = Add(Make<Button>("", style), at);
  button->SetHelperId(id + std::to_string(fKind));
  Keep(button->OnRelease.add(std::move(press)));
  return button;
}

void OfferTile::ShowThing() {
  const Offers& offers = Of();
  const bool isComplete = offers.IsComplete(fKind), canAct = offers.HasActiveOffer() && !Offers::IsBusy();
  const std::string action = offers.GetActionButtonCaption(fKind);
  fPicture->Set(offers.GetQuestItemUrl(), Offers::GetQuestItemFrame(fKind));
  fPicture->setColour(isComplete ? 0x6C6C6C : 0xFFFFFF);
  fCount->SetText(
      Strings::Format("{0}/{1}", offers.GetQuestItemCount(fKind), offers.GetRequiredItemCount(fKind)));
  fInfo->SetText(isComplete ? Strings::Format(Lang("exclaimed"), Lang("complete-lb"))
                            : offers.GetInfoText(fKind));
  fAct->SetCaption(action);
  Show(isComplete, {fTick});
  Show(!isComplete, {fBubble, fCount, fBuy});
  Show(!isComplete && !action.empty(), {fAct});
  Show(!fAct->visible() || !SystemCore::IsMobile(), {fInfo});
  fBuy->SetIsEnabled(canAct);
  fAct->SetIsEnabled(canAct && (fKind != Offers::COLLECT || offers.CollectTimerRemainingSeconds() == 0));
  fAbout->SetCalloutFactory(isComplete ? Button::CalloutMaker() : [this](Button& about) {
    return ShowBubble(Make<HeaderCallout>(Of().GetCalloutHeader(fKind), Of().GetCalloutBody(fKind)),
                      RefTo(&about),
                      fKind <= Offers::BREEDING ? ui::Callout::DIRECTION_RIGHT : ui::Callout::DIRECTION_LEFT);
  });
}

// ---- The screen

static double OfferHeight() { return SystemCore::IsMobile() ? 456 : 540; }

void WeeklyOfferScreen::Initialize() {
  const double height = OfferHeight();
  SetSize(Scaled(695), Scaled(height));
  AddPet();
  for (int kind = 1; kind <= Offers::TOTAL_ITEMS; ++kind) {
    const bool isLeft = kind <= Offers::BREEDING;
    const double pitch = height / 3, y = isLeft ? (kind - 1) * pitch : (kind - Offers::BREEDING) * pitch;
    fTiles.push_back(Add(Make<OfferTile>(kind), {isLeft ? 12. : 583., y + (pitch - OfferTile::HEIGHT) / 2}));
  }
  const Ref<Offers>& offers = Offers::Instance();
  Keep(offers->OnInvalidated.add([this] { ShowOffer(); }));
  Keep(Pending::OnChange().add([this](const std::string&) { ShowOffer(); }));
  Keep(EachSecond([this] { ShowOffer(); }));
  if (!offers->OwnsUnit()) ShowOffer();
}

void WeeklyOfferScreen::AddPet() {
  const Offers& offers = *Offers::Instance();
  const double height = OfferHeight();
  const Ref<Sprite> view = Add(Make<Sprite>());
  constexpr double kFrame = 7;  // of the window, which stays in view
  view->setClipRect(platform::Rect{double(Scaled(kFrame)), 0, double(Scaled(695 - 2 * kFrame)),
                                   double(Scaled(height - (SystemCore::IsMobile() ? kFrame : 0)))});
  ui::Add(*view, Make<DynamicSprite>(offers.BackgroundUrl()), {0, (height - 540) * 0.6, 695, 540});
  Add(Make<DynamicSprite>(offers.UnitNameUrl()), {198, 6, 300, 60});
  Add(DynamicSprite::Get("ui", LarchTheme::ICON_GAME_LOGO()), {545, 8, 135, 68});
  AddTime(66);
  Add(Text(LarchTheme::Fonts().LabelMediumWhiteStrokeCenterTF,
           Lang("confirmation-popup-weekly-offer-desc") + "!"),
      {193, 114, 310, 40});
  AddProgress(height - 84);
}

void WeeklyOfferScreen::AddTime(double y) {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  Add(Make<NineSliceImage>(LarchTheme::BUTTON_ROUNDED_SKIN_46x46_GREEN_UP_TEXTURES), {208, y, 280, 46});
  Add(DynamicSprite::Get("ui", LarchTheme::ICON_SPEED_UP_64x64), {200, y + 1, 44, 44});
  Add(Text(fonts.LabelExpiresInWeeklyOffer, Lang("confirmation-popup-weekly-expires-in-lb") + ":"),
      {250, y + 14, 100, 24});
  fTime = Add(Text(fonts.LabelMediumWhiteStrokeLeftTF), {352, y + 14, 128, 24});
}

void WeeklyOfferScreen::AddProgress(double y) {
  fProgress = Make<ui::ProgressBar>();
  fProgress->NamesList().Add(std::string(LarchTheme::PBAR_ROUNDED_GREEN));
  Add(fProgress, {168, y, 360, 18});
  fProgress->SetMaximum(1);
  fFound = Add(Text(LarchTheme::Fonts().LabelSmallWhiteStrokeCenterTF), {168, y + 1, 360});
  fBuyAll = Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {238, y + 28, 220});
  fBuyAll->SetHelperId("offer-buy-all");
  Keep(fBuyAll->OnRelease.add([] { Offers::Instance()->BuyAll(); }));
}

void WeeklyOfferScreen::ShowOffer() {
  const Offers& offers = *Offers::Instance();
  if (offers.OwnsUnit()) return Close();
  const int found = offers.TotalCollectedItems(), all = offers.TotalRequiredItems();
  const CResourceItem price = offers.TotalCost();
  fTime->SetText(Strings::SecondsToLit(std::max(0, offers.SecondsRemaining())));
  fFound->SetText(Lang("overall-progress-lb") + Strings::Format(" {0}/{1}", found, all));
  fProgress->SetValue(double(found) / all);
  ShowPrice(*fBuyAll,
            price.Amount < 0 ? Lang("buy-all-lb") : Lang("confirmation-popup-weekly-claim-unit-lb") + "!",
            price.Amount < 0 ? std::optional(price) : std::nullopt);
  fBuyAll->SetIsEnabled(offers.HasActiveOffer() && !Offers::IsBusy());
  for (const Ref<OfferTile>& tile : fTiles) tile->ShowThing();
}

}  // namespace larch
