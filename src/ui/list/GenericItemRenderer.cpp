#include "ui/list/GenericItemRenderer.h"

#include "ui/list/List.h"

namespace ui {

void GenericItemRenderer::Construct() {
  Button::Construct();
  SetIsToggle(true);
}

Ref<List> GenericItemRenderer::Owner() const { return fOwner.lock(); }
void GenericItemRenderer::SetOwner(List& list) { fOwner = RefTo(&list); }

int GenericItemRenderer::Index() const {
  fShowsIndex = fShowsIndex || IsDrawing();
  return fIndex;
}

void GenericItemRenderer::SetIndex(int value) {
  if (std::exchange(fIndex, value) != value && fShowsIndex) Invalidate("data");
}

void GenericItemRenderer::LetGo() {
  fTouchPointId = -1;
  if (CurrentState() != STATE_DISABLED) Button::SetCurrentState(STATE_UP);
}

void GenericItemRenderer::Draw() {
  if (IsInvalid("data")) {
    RenderItem();
    AdoptChanges();
  }
  Button::Draw();
}

}  // namespace ui
