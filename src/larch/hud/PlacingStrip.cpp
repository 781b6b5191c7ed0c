#include "larch/hud/PlacingStrip.h"

#include "larch/data/PlayerWorld.h"
#include "larch/theme/LarchTheme.h"
#include "larch/world/Cosmos.h"
#include "ui/Words.h"

namespace larch {

using core::SystemCore;

constexpr double kHeight = 46, kButtonTop = 8;

static bool IsChoosing() { return PlayerWorld::Instance()->Mode() == PlayerWorld::MODE_SELECTION; }
static bool IsPlacing() { return Cosmos::Instance() && Cosmos::Instance()->IsPlacing(); }

static void GiveUp() {
  if (IsChoosing())
    PlayerWorld::Instance()->CancelSelectBuilding();
  else
    Cosmos::Instance()->CancelPlacing();
}

void PlacingStrip::Initialize() {
  SetSize(Scaled(WIDTH), Scaled(kHeight));
  Add(Make<ThreeSliceImage>(LarchTheme::VISIT_SKIN), {0, 0, WIDTH, kHeight});
  if (SystemCore::IsMobile()) {
    fPlace = Add(Make<Button>(Lang("place-lb"), LarchTheme::BUTTON_GREEN), {16, kButtonTop, 110});
    fPlace->SetHelperId("placing-place-button");
    Keep(fPlace->OnRelease.add([] { Cosmos::Instance()->ConfirmPlacing(); }));
  }
  fHint = Add(ui::Text(LarchTheme::Fonts().LabelSmallBlueStrokeLeftTF, Lang("setting-cancel-action-text")),
              {16, 16, 150});
  const auto cancel = Add(Make<Button>(Lang("cancel-lb"), LarchTheme::BUTTON_PINK), {170, kButtonTop, 80});
  cancel->SetHelperId("placing-cancel-button");
  Keep(cancel->OnRelease.add(GiveUp));

  const auto refresh = [this] { Refresh(); };
  Keep(PlayerWorld::Instance()->OnModeChanged.add(refresh));
  if (Cosmos::Instance()) Keep(Cosmos::Instance()->OnPlacingChanged.add(refresh));
  Refresh();
}

void PlacingStrip::Refresh() {
  setVisible(IsChoosing() || IsPlacing());
  if (!fPlace) return;
  fPlace->setVisible(IsPlacing());
  fHint->setVisible(!IsPlacing());
  fPlace->SetIsEnabled(Cosmos::Instance() && Cosmos::Instance()->CanConfirmPlacing());
}

}  // namespace larch
