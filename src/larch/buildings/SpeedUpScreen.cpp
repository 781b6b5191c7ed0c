#include "larch/buildings/SpeedUpScreen.h"

namespace larch {

void SpeedUpScreen::AddOffer() {
  fTime = Add(Text(LarchTheme::Fonts().LabelMediumBlackFontHCenterTF), {.width = 300});
  fFinish = Add(Make<Button>("", DynamicSprite::Get("ui", LarchTheme::ICON_GEM_24x24),
                             LarchTheme::BUTTON_ROUNDED_46x46_GREEN),
                {.width = 250});
  fTime->setX((width() - fTime->width()) / 2);
  fTime->setY(height() - Scaled(96));
  fFinish->setX((width() - fFinish->width()) / 2);
  fFinish->setY(height() - Scaled(64));
  fFinish->SetIconPosition(Button::ICON_POSITION_RIGHT);
  fFinish->SetHelperId("speed-up-finish-button");
  Keep(fFinish->OnRelease.add([this] {
    Result = true;
    Close();
  }));
  Keep(EachSecond([this] { ShowOffer(); }));
}

void SpeedUpScreen::ShowOffer() {
  const std::optional<CResourceItem> price = Price();
  if (!price) return Close();
  fTime->SetText(Lang("time-ramaining-lb") + ": " +
                 Strings::SecondsToLit(std::max(0, ToInt32(SecondsLeft()))));
  fFinish->SetCaption(Lang("finish-it-now-for-lb") + Strings::Format(" {0:,0}", -price->Amount));
}

}  // namespace larch
