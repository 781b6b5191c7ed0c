#include "larch/friends/AskForHelpScreen.h"

#include "larch/friends/HelpSlots.h"
#include "larch/rules/ObjectActions.h"
#include "larch/rules/Social.h"

namespace larch {

void AskForHelpScreen::Initialize() {
  const LarchTheme_Font& fonts = LarchTheme::Fonts();
  const Ref<Building> building = fBuilding->BuildingRef();
  SetSize(Scaled(565), Scaled(524));
  Add(Make<PanelMultiSkin>(), {32, 8, 210, 178});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {38, 14, 198, 148});
  Add(Make<DynamicSprite>(building->IconUrl()), {73, 24, 128, 128});
  Add(Make<NineSliceImage>(LarchTheme::TEXT_INPUT_UP_TEXTURES), {264, 18, 268, 156});
  Add(Text(fonts.LabelMediumBlueFontHLeftTF, building->Name()), {276, 28, 244});
  Add(Text(fonts.LabelMediumBlackFontHLeftTF, building->Description()), {276, 56, 244, 110});
  Add(Text(fonts.OnPanel(LarchTheme_Font::SIZE_MEDIUM, LarchTheme_Font::ALIGN_CENTER),
           Lang("hire-friends-lb") + " " + Lang("confirmation-popup-buy-item-desc2") + " " +
               Lang("building-text-lb") + "!"),
      {32, 196, 500});
  Add(Seam(), {10, 224, 545, 4});
  fHelpers = Add(HelpSlots(16), {32, 238, 500, 204});
  fAct = Add(Make<Button>("", LarchTheme::BUTTON_ROUNDED_GREEN), {172, 450, 220, 62});
  fAct->SetPaddingTop(Scaled(20));  // it is lower than others of its look
  fAct->SetHelperId("ask-for-help-button");
  Keep(fAct->OnRelease.add([this] { Act(); }));
  Keep(fBuilding->OnInvalidated.add([this] { Invalidate(); }));
}

void AskForHelpScreen::Draw() {
  ShowHelpers(*fHelpers, fBuilding->BuildHelpers(), fBuilding);
  fAct->SetCaption(Lang(IsReady() ? "complete-lb" : "hire-friends-lb"));
}

void AskForHelpScreen::Act() {
  if (IsReady()) {
    ObjectActions::FinalizeConstruction(fBuilding);
    return Close();
  }
  Social::ChooseFriends(
      Social::REQUEST_GROUP_ASK_BUILDING_HELP, fBuilding->BuildingId,
      [building = fBuilding](const auto& friends) { Social::RequestBuildingHelp(*building, friends); });
}

}  // namespace larch
