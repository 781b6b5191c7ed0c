#include "larch/hud/QuestsLogTileRenderer.h"

#include "larch/theme/Textures.h"

namespace larch {

void QuestsLogTileRenderer::Initialize() {
  SetSize(Scaled(64), Scaled(64));
  SetSkin(ui::Look::DEFAULT, Make<ui::NineSliceImage>(Textures::TILE_FILL_UP_BG_64x64));
  SetSkin(ui::Look::HOVER, Make<ui::NineSliceImage>(Textures::TILE_FILL_HOVER_BG_64x64));
  fGoal = Add(Make<assets::DynamicSprite>(), {8, 8, 48, 48});
  fHints->Add(RefTo(this), [this] { return Hints::Text{Shown()->Title(), ""}; });
}

void QuestsLogTileRenderer::Render(Task& task) {
  if (!IsSample) SetHelperId("task-log-item-" + std::to_string(Index()));
  fGoal->Set(task.ObjectiveRef()->IconUrl());
}

}  // namespace larch
