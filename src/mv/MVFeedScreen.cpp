#include "mv/MVFeedScreen.h"

#include "larch/records/GameSettings.h"
#include "mv/MVTheme.h"
#include "platform/data/Package.h"

namespace mv {

using namespace larch;
using Font = LarchTheme_Font;

constexpr int kTurntable = 4, k512x512 = 5, kViews = 16;
constexpr ui::At kGarage = {8, 2, 512, 330}, kStrip = {8, 338, 724, 136}, kFeed = {276, 350, 250, 72};
constexpr double kRight = 528, kWidth = 204, kPanel = 106;  // the panels beside the garage
constexpr double kPanels[] = {2, 114, 226};

static std::string FrameId(int view) { return Strings::Format("{0:0000}", view); }

void MVFeedScreen::InitializeBackground() {
  Add(Make<NineSliceImage>(MVTheme::TEXT_INPUT_UP_TEXTURES), kStrip)->setTouchable(false);
  Add(MVTheme::Picture(MVTheme::GARAGE_VIEW_DARK_FOG), kStrip)->setTouchable(false);
  Add(Make<DynamicSprite>(SystemCore::CDNUrl() + "!v/tune-car-bg." + platform::Package::ENDING), kGarage);
  for (const double y : kPanels)
    Add(Make<NineSliceImage>(MVTheme::TEXT_INPUT_UP_TEXTURES), {kRight, y, kWidth, kPanel})
        ->setTouchable(false);
}

void MVFeedScreen::Initialize() {
  FeedScreen::Initialize();
  const Font& fonts = MVTheme::Fonts();
  const auto speedLbl = Add(Text(fonts.OnPanel(Font::SIZE_MEDIUM), Lang("speed-lb") + ":"));
  fSpeedValue = Add(Text(fonts.LabelMediumBlackFontHLeftTF));
  const auto thunder = Add(DynamicSprite::Get("ui", MVTheme::ICON_THUNDER));
  constexpr double text = kRight + 12, behindIcon = text + 32, width = kWidth - 24;
  const struct {
    ui::DisplayObject& part;
    ui::At at;
  } places[] = {{*fPetIcon, {kGarage.x + 46, -28, 420, 420}},
                {*fPetNameTxt, {20, 348, 246}},
                {*fPetDescTxt, {0, 0, 1}},  // cars speak for themselves
                {*fRevenueLbl, {text, kPanels[0] + 12, width}},
                {*fRevenueIcon, {text, kPanels[0] + 48}},
                {*fRevenueTxt, {behindIcon, kPanels[0] + 50, width - 32}},
                {*fHabitatLbl, {text, kPanels[1] + 12, width}},
                {*fHabitatNameTxt, {text, kPanels[1] + 44, width}},
                {*speedLbl, {text, kPanels[2] + 12, width}},
                {*thunder, {text + 2, kPanels[2] + 48}},
                {*fSpeedValue, {behindIcon, kPanels[2] + 50, width - 32}},
                {*fPbar, {20, 404, 246, 34}},
                {*fLevelLbl, {20, 411, 246}},
                {*fFeedBtn, kFeed},
                {*fSellBtn, {566, 358, 150, 38}},
                {*fMoveBtn, {566, 408, 150, 38}}};
  for (const auto& [part, at] : places) Place(part, at);

  fFeedBtn->SetCaption(Lang("feed-lb"));
  fFeedBtn->SetLabelFormat(ui::Look::DEFAULT,
                           Make<BitmapTextFormat>(Font::FONT_MYRIAD_PRO_BOLD, Scaled(30), 0xFFFFFF));
  fFeedBtn->SetIcon(ui::Look::DEFAULT, DynamicSprite::Get("ui", MVTheme::ICON_FOOD_48x48));
  Add(Make<NineSliceImage>(MVTheme::TEXT_INPUT_UP_TEXTURES), {kFeed.x + 85, kFeed.y + 60, 80, 28})
      ->setTouchable(false);
  Place(*fFeedValueTxt, {kFeed.x + 85, kFeed.y + 64, 80});
  addChild(fFeedValueTxt);

  fFeedBtn->SetPaddingTop(Scaled(10));
  fFeedBtn->SetPaddingLeft(Scaled(14));  // "Poner a punto" is long
  fFeedBtn->SetPaddingRight(Scaled(14));

  // Until the car has come from all sides its picture is enough.
  const auto still = Add(Make<DynamicSprite>(fPlayerUnit->UnitRef()->GetIconUrl(Unit::SIZE_256x256)),
                         {kGarage.x + 128, 50, 256, 256});
  fPetIcon->OnLoad = [still](DynamicSprite&) { still->setVisible(false); };
  double x = kGarage.x + kGarage.width / 2 - 44;
  for (const auto& [icon, turn] : {std::pair(MVTheme::ICON_ROTATE_LEFT, &MVFeedScreen::RotateLeft),
                                   std::pair(MVTheme::ICON_ROTATE_RIGHT, &MVFeedScreen::RotateRight)}) {
    const auto button =
        Add(Make<Button>("", DynamicSprite::Get("ui", icon), MVTheme::BUTTON_DEFAULT), {x, 288, 40, 36});
    button->SetHelperId("feed-screen-" + std::string(icon));
    Keep(button->OnRelease.add([this, turn = turn] { (this->*turn)(); }));
    x += 48;
  }
}

void MVFeedScreen::Draw() {
  FeedScreen::Draw();
  fSpeedValue->SetText(std::to_string(fPlayerUnit->RaceBudget()));
  fUnitElementControl->setX(Scaled(kGarage.x + kGarage.width - 8) - fUnitElementControl->width());
  fUnitElementControl->setY(Scaled(8));
  fPetIcon->Set(fPlayerUnit->GetGfxUrl(kTurntable, k512x512), FrameId(1), {},
                DynamicSprite::Meanwhile::FORMER);
}

void MVFeedScreen::Turn(int step) {
  const int view = std::atoi(fPetIcon->AtlasId().value_or("").c_str());
  fPetIcon->Set(DynamicSprite::SAME_URL, FrameId((view + step + kViews) % kViews), {},
                DynamicSprite::Meanwhile::FORMER);
}

}  // namespace mv
