#include "ui/desktop/FormManager.h"

#include "platform/display/Quad.h"

namespace ui {

FormManager::FormManager(OverlayMaker overlayFactory) {
  const auto shade = []() -> Ref<DisplayObject> {
    const Ref<platform::Quad> dark = Make<platform::Quad>(100, 100, 0);
    dark->setAlpha(0.5);
    return dark;
  };
  PopUpManager::OverlayFactory() = overlayFactory ? std::move(overlayFactory) : shade;
}

bool FormManager::CloseParentForm(const DisplayObject& target) {
  const Ref<Form> form = FindParentForm(target);
  if (form) form->Close();
  return bool(form);
}

}  // namespace ui
