#include "ui/layout/LayoutGroup.h"

namespace ui {

void LayoutGroup::SetLayout(Ref<ILayout> layout) {
  if (fLayout == layout) return;
  fLayout = std::move(layout);
  fLayoutChange = {};
  if (fLayout) {
    fLayout->SetUseVirtualLayout(false);
    fLayoutChange = fLayout->OnLayoutChange.add(WhileAlive(this, [this] { ReadjustLayout(); }));
  }
  ReadjustLayout();
}

void LayoutGroup::SetClipContent(bool value) {
  if (fClipContent == value) return;
  fClipContent = value;
  Invalidate("clipping");
}

void LayoutGroup::addChildAt(const Ref<DisplayObject>& child, int index) {
  const auto control = As<UIControl>(child);
  if (control && control->parent().get() != this) {
    const auto readjust = WhileAlive(this, [this] { ReadjustLayout(); });
    fControls.push_back({child, control->OnResize.add(readjust), control->OnLayoutDataChange.add(readjust)});
  }
  UIControl::addChildAt(child, index);
  ReadjustLayout();
}

void LayoutGroup::removeChild(const Ref<DisplayObject>& child, bool dispose) {
  const Ref<DisplayObject> removed = child;  // the argument may be the very entry that goes
  UIControl::removeChild(removed, dispose);
  std::erase_if(fControls, [&](const Child& c) { return c.object.expired() || c.object.lock() == removed; });
  ReadjustLayout();
}

PerAxis<double> LayoutGroup::Arrange() {
  PerAxis<double> size;
  std::vector<LayoutItem> items;
  for (const Ref<DisplayObject>& child : std::vector(children())) {
    const PerAxis<double> own = MeasuredSize(*child);
    items.push_back({int(items.size()), child});
    for (const Axis axis : kAxes) size[axis] = std::max(size[axis], PlaceOf(*child, axis) + own[axis]);
  }
  if (!fLayout) return size;
  return fLayout->Layout(items, int(items.size()), SizeLimits()).content;
}

void LayoutGroup::Draw() {
  if (IsInvalid("layout") || IsInvalid("size")) {
    const PerAxis<double> size = Arrange();
    SetSizeInternal(size.horizontal, size.vertical, false);
  }
  setClipRect(fClipContent ? std::optional(Rect{0, 0, width(), height()}) : std::nullopt);
}

}  // namespace ui
