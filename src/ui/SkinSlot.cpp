/*
 * Holds one skin per state as children of the control and makes only the fitting one visible.
 * SetSkin() adds and removes the children; Show() picks by the control's state, and Fill() also
 * stretches the pick.
 */
#include "ui/SkinSlot.h"

namespace ui {

void SkinSlot::SetSkin(const Ref<DisplayObject>& skin, For state) {
  Ref<DisplayObject>& slot = fSkins[size_t(state)];
  if (slot == skin) return;
  const Ref<DisplayObject> former = std::exchange(slot, skin);
  // One skin may serve several states, so it leaves the control only when no slot holds it any
  // more.
  if (former && !Has(former)) fOwner.removeChild(former);
  // Measured now, before Fill() or the control stretches the skin.
  if (skin && state == For::ALL) fOwnSize = {skin->width(), skin->height()};
  if (skin && skin->parent().get() != &fOwner) {
    skin->setVisible(false);
    fOwner.addChildAt(skin, fLayer == Layer::BOTTOM ? 0 : fOwner.numChildren());
  }
  fOwner.Invalidate("styles");
}

const Ref<DisplayObject>& SkinSlot::Show(bool isFocused) {
  const For state = !fOwner.IsEnabled() ? For::DISABLED : isFocused ? For::FOCUSED : For::ALL;
  const Ref<DisplayObject>& shown = Skin(state) ? Skin(state) : Skin();
  for (const Ref<DisplayObject>& skin : fSkins)
    if (skin) skin->setVisible(skin == shown);
  return shown;
}

void SkinSlot::Fill(bool isFocused) {
  const Ref<DisplayObject>& skin = Show(isFocused);
  if (!skin) return;
  skin->setWidth(fOwner.width());
  skin->setHeight(fOwner.height());
}

}  // namespace ui
