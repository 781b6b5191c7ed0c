#include "larch/friends/PetMarketScreen.h"

#include "larch/friends/HelpSlots.h"
#include "larch/parts/Price.h"
#include "larch/player/Pending.h"
#include "larch/records/Building.h"
#include "larch/rules/PetMarket.h"
#include "larch/rules/Social.h"

namespace larch {

constexpr int kRewards[] = {CResource::COINS, CResource::FOOD, CResource::CASH};

static PetMarket& Market() { return *PetMarket::Instance(); }

void PetMarketScreen::Construct() {
  OnlineScreen::Construct();
  Require(ui::EUIRequirement::SOCIAL_NETWORK_REQUESTS);
  SetSize(Scaled(700), Scaled(550));
}

void PetMarketScreen::Initialize() {
  AddInfo();
  Add(Seam(), {10, 204, 680, 4});
  for (size_t i = 0; i < fRows.size(); ++i) AddRow(i);
  fAct = Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_GREEN), {240, 486, 220, 62});
  fAct->SetPaddingTop(Scaled(20));  // it is lower than others of its look
  fAct->SetHelperId("pet-market-button");
  Keep(fAct->OnRelease.add([this] { Act(); }));
  Keep(Market().OnChange.add([this] { Invalidate(); }));
  Keep(Pending::OnChange().add([this] { Invalidate(); }));
  Keep(ui::EachSecond([this] { ShowTime(); }));
}

void PetMarketScreen::AddInfo() {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  Add(Make<PanelMultiSkin>(), {30, 2, 210, 172});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {36, 8, 198, 142});
  Add(Make<DynamicSprite>(Building::Get(Building::PET_MARKET)->IconUrl()), {71, 14, 128, 128});
  Add(Make<NineSliceImage>(LarchTheme::TEXT_INPUT_UP_TEXTURES), {284, 10, 386, 156});
  Add(Text(fonts.LabelMediumBlackFontMLeftTF,
           Lang("pet-market-info-text1") + " 12 " + Lang("strings-hours") + "."),
      {306, 20, 342, 70});
  fResets = Add(Text(fonts.OnPanel(LarchTheme_Font::SIZE_MEDIUM), Lang("pet-market-resets-lb") + ":"),
                {306, 98, 342});
  fProgress = Make<ui::ProgressBar>();
  fProgress->NamesList().Add(std::string(LarchTheme::PBAR_ROUNDED_GREEN));
  Add(fProgress, {306, 126, 340, 20});
  fTimeLeft = Add(Text(fonts.LabelSmallWhiteStrokeCenterTF), {306, 128, 340});
  Add(Text(fonts.OnPanel(LarchTheme_Font::SIZE_MEDIUM, LarchTheme_Font::ALIGN_CENTER),
           Lang("pet-market-info-text2") + "!"),
      {50, 180, 600});
}

void PetMarketScreen::AddRow(size_t index) {
  const int reward = kRewards[index];
  const double y = 212 + 89. * double(index);
  Row& row = fRows[index];
  row.helpers = Add(HelpSlots(20), {30, y, 440, 88});
  row.claim = Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {486, y + 22, 190});
  row.claim->SetHelperId("pet-market-claim-" + std::to_string(reward));
  row.claimed =
      Add(Text(LarchTheme::Fonts().OnPanel(LarchTheme_Font::SIZE_MEDIUM, LarchTheme_Font::ALIGN_CENTER)),
          {486, y + 36, 156});
  row.icon =
      Add(DynamicSprite::Get("ui", CResource::Get(reward)->GetIconUrl(CResource::SIZE_24X24)), {644, y + 34});
  Keep(row.claim->OnRelease.add([reward] { Market().Claim(reward); }));
}

void PetMarketScreen::Draw() {
  for (size_t i = 0; i < fRows.size(); ++i) {
    const auto& [helpers, claim, claimed, icon] = fRows[i];
    const int reward = kRewards[i], amount = Market().RewardOf(reward);
    ShowHelpers(*helpers, Market().FriendsFor(reward));
    ShowPrice(*claim, Lang("claim-lb"), CResourceItem{reward, amount});
    claim->SetIsEnabled(Market().CanClaim(reward));
    claimed->SetText(Lang("claimed-lb") + " " + ShortAmount(amount));
    Show(!Market().HasClaimed(reward), {claim});
    Show(Market().HasClaimed(reward), {claimed, icon});
  }
  ShowTime();
}

void PetMarketScreen::ShowTime() {
  const bool isOpen = Market().IsRunning() && !Market().IsWorkComplete();
  Show(isOpen, {fResets, fProgress, fTimeLeft});
  fProgress->SetValue(100. * Market().SecondsRunning() / PetMarket::MIN_RESET_TIME);
  fTimeLeft->SetText(Strings::SecondsToLit(std::max(0, Market().SecondsRemaining())));
  fAct->SetCaption(Lang(isOpen ? "header-name-ask-help" : Market().IsRunning() ? "complete-lb" : "begin-lb"));
}

void PetMarketScreen::Act() {
  if (Market().IsWorkComplete()) return Social::HearOfHelp([] { Market().Complete(); });
  if (Market().Begin()) AskFriends();
}

void PetMarketScreen::AskFriends() {
  Social::ChooseFriends(
      Social::REQUEST_GROUP_ASK_PET_MARKET_HELP, 0,
      [begin = Market().BeginDate()](const auto& friends) { Social::RequestPetMarketHelp(begin, friends); });
}

}  // namespace larch
