#include "larch/friends/VisitBottomUI.h"

#include "larch/rules/Visit.h"
#include "larch/world/Cosmos.h"

namespace larch {

constexpr double kBarWidth = 275, kBarHeight = 82;

void VisitBottomUI::Construct() {
  UIControl::Construct();
  SetSize(Scaled(kBarWidth), Scaled(kBarHeight));
}

void VisitBottomUI::Initialize() {
  Add(Make<ThreeSliceImage>(LarchTheme::VISIT_SKIN), {0, 0, kBarWidth});
  fName = Add(Text(LarchTheme::Fonts().LabelSmallBlueStrokeLeftTF), {14, 10, 110});
  const Ref<Button> home =
      Add(Make<Button>(Lang("retutn-lb") + "\n" + Lang("home-lb"),
                       DynamicSprite::Get("ui", LarchTheme::ICON_HOME), LarchTheme::BUTTON_PINK),
          {14, 32, 100, 40});
  home->SetHelperId("visit-return-home");
  Keep(home->OnRelease.add([] { Cosmos::Instance()->ReturnHome(); }));
  Add(DynamicSprite::Get("ui", LarchTheme::ICON_LEAF_EMPTY), {128, 32})->setTouchable(false);
  for (int i = 0; i < Visit::MAX_ACTIONS; ++i) {
    fLeaves.push_back(Add(DynamicSprite::Get("ui", LarchTheme::ICON_LEAF_FILLED), {128 + 26. * i, 32}));
    fLeaves.back()->setTouchable(false);
  }
  Keep(Visit::Instance()->OnInvalidate.add([this] { Invalidate(); }));
}

void VisitBottomUI::Draw() {
  const Ref<beacon::SocialUser>& host = Visit::Instance()->CurrentUser();
  fName->SetText(host ? host->ShortNameF() : "");
  for (size_t i = 0; i < fLeaves.size(); ++i)
    fLeaves[i]->setVisible(int(i) < Visit::Instance()->RemainingActions());
}

}  // namespace larch
