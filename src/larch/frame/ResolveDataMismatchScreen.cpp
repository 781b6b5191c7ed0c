#include "larch/frame/ResolveDataMismatchScreen.h"

#include "assets/DynamicSprite.h"
#include "larch/theme/LarchTheme.h"

namespace larch {

constexpr int kChoiceWidth = 470, kChoiceHeight = 340;

void ResolveDataMismatchScreen::Initialize() {
  SetSize(Scaled(kChoiceWidth), Scaled(kChoiceHeight));
  Add(ui::Text(LarchTheme::Fonts().LabelLargeBlueFontHCenterTF,
               Lang("confirmation-popup-choose-game-version-desc") + "!"),
      {0, 10, kChoiceWidth});
  AddTile(45, "device-lb", fDeviceLevel, "confirmation-popup-choose-game-version-keep-device-lb", false);
  AddTile(245, "server-lb", fServerLevel, "confirmation-popup-choose-game-version-keep-server-lb", true);
}

void ResolveDataMismatchScreen::AddTile(double x, const std::string& which, int level,
                                        const std::string& keep, bool keepServer) {
  const std::string text = Lang(which) + "\n\n" + Lang("confirmation-popup-choose-game-version-level-lb") +
                           " " + std::to_string(level);
  const Ref<Button> tile = Add(Make<Button>(text, assets::DynamicSprite::Get("ui", LarchTheme::ICON_XP_90x90),
                                            LarchTheme::BUTTON_TILE),
                               {x, 70, 180, 250});
  tile->SetHelperId(keepServer ? "keep-server" : "keep-device");
  tile->SetHorizontalAlign("center");
  tile->SetVerticalAlign("top");
  tile->SetPaddingTop(Scaled(10));
  tile->SetIconPosition(Button::ICON_POSITION_BOTTOM);
  tile->SetGap(Scaled(10));
  tile->SetLabelFormat(ui::Look::DEFAULT, LarchTheme::Fonts().LabelLargeBlueFontHCenterTF);
  Keep(tile->OnRelease.add([this, keepServer] {
    if (OnResult) OnResult(keepServer);
  }));
  Add(Make<Button>(Lang(keep), LarchTheme::BUTTON_ROUNDED_54x54_GREEN), {x + 10, 258, 160})
      ->setTouchable(false);
}

}  // namespace larch
