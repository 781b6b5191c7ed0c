#include "larch/quests/QuestCompleteScreen.h"

#include "larch/quests/QuestRewards.h"
#include "larch/rules/Tasks.h"

namespace larch {

void QuestCompleteScreen::Initialize() {
  SetSize(Scaled(660), Scaled(256));
  Add(LarchTheme::Instance()->TileFrameRoundBackground(), {30, 10, 600, 160});
  Add(Make<NineSliceImage>(LarchTheme::TILE_FILL_UP_BG), {38, 18, 584, 144});
  Add(Make<DynamicSprite>(fTask->ObjectiveRef()->IconUrl()), {48, 28, 64, 64});
  const Ref<Label> title =
      Add(Text(LarchTheme::Fonts().LabelLargeBlackFontMBCenterTF, fTask->Title()), {118, 28, 424});
  const double below = SystemCore::Unscaled(title->MeasureText().y);
  Add(Text(LarchTheme::Fonts().LabelMediumBlackFontMCenterTF, fTask->CompleteText()), {118, 34 + below, 424});
  const Ref<Sprite> rewards = Add(RewardRow(*fTask), {0, 112});
  rewards->setX((width() - rewards->width()) / 2);
  Add(DynamicSprite::Get("ui", LarchTheme::ICON_QUEST_COMPLETE_TICK), {550, 28});

  const Ref<Button> complete =
      Add(Make<Button>(Lang("complete-lb"), LarchTheme::BUTTON_ROUNDED_46x46_GREEN), {236, 190, 188});
  complete->SetHelperId("quest-complete-button");
  Keep(complete->OnRelease.add([this] {
    Tasks::Instance()->Deliver(fTask);
    Close();
  }));
}

}  // namespace larch
