#include "ui/list/DefaultListItemRenderer.h"

#include "platform/display/Image.h"

namespace ui {

Var DefaultListItemRenderer::Source::Of(const Var& item) const {
  if (function) return function(item);
  for (const std::string& field : fields)
    if (const Var value = Field(item, field); !IsNull(value)) return value;
  return nullptr;
}

void DefaultListItemRenderer::Construct() {
  GenericItemRenderer::Construct();
  Keep(fDelay.onTick.add([this] { GenericItemRenderer::SetCurrentState(fDelayedState); }));
}

Ref<DisplayObject> DefaultListItemRenderer::hitTest(const Point& local, bool forTouch) {
  const auto hit =
      fAccessory ? fAccessory->hitTest(fAccessory->matrix().inverted().apply(local), forTouch) : nullptr;
  return hit ? hit : GenericItemRenderer::hitTest(local, forTouch);
}

void DefaultListItemRenderer::RenderItem() {
  const Var label = LabelSource.Of(fData);
  SetCaption(!IsNull(label) ? ToText(label) : IsNull(fData) ? "" : ToText(fData));
  SetIcon(Look::DEFAULT, Show(IconSource.Of(fData)));

  if (fAccessory) fAccessory->dispose();
  fAccessory = Show(AccessorySource.Of(fData));
  if (!fAccessory) return;
  addChild(fAccessory);
  if (!As<UIControl>(fAccessory) || As<ITextRenderer>(fAccessory)) return;
  fAccessory->Keep(fAccessory->onTouch.add([a = fAccessory.get()](platform::TouchEvent& event) {
    if (event.touchOn(*a)) event.stop();  // it presses itself, not the item
  }));
}

Ref<DisplayObject> DefaultListItemRenderer::Show(const Var& value) {
  if (const auto texture = As<platform::Texture>(value)) return Make<platform::Image>(texture);
  const std::string* text = std::get_if<std::string>(&value);
  if (!text) return As<DisplayObject>(value);
  const Ref<ITextRenderer> label = DefaultTextRendererFactory()();
  label->NamesList().Add("warren-item-renderer-accessory-label");
  label->SetText(*text);
  return label;
}

// ---- Looks

// What comes while a press is new waits with it.
void DefaultListItemRenderer::SetCurrentState(const std::string& state) {
  if (!UseStateDelayTimer || (state != STATE_DOWN && !fDelay.isRunning()))
    return GenericItemRenderer::SetCurrentState(state);
  fDelayedState = state;
  fDelay.start();
}

void DefaultListItemRenderer::AutoSizeIfNeeded() {
  GenericItemRenderer::AutoSizeIfNeeded();
  if (!fAccessory) return;
  if (const auto control = As<UIControl>(fAccessory)) control->Validate();
  SetSizeInternal(width() + fAccessory->width(),
                  std::max(height(), fAccessory->height() + PaddingsAlong(Axis::VERTICAL)), false);
}

void DefaultListItemRenderer::LayoutContent() {
  GenericItemRenderer::LayoutContent();
  if (!fAccessory) return;
  fAccessory->setX(width() - PaddingRight() - fAccessory->width());
  fAccessory->setY(ToInt32((height() - fAccessory->height()) / 2));
}

}  // namespace ui
