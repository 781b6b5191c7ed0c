#include "iso/GridDisplay.h"

#include "platform/display/Painter.h"

namespace iso {

constexpr float kMargin = 16;  // as far as a glow reaches beyond its picture

GridDisplay::~GridDisplay() {
  for (const DepthOrder::Entry& entry : fOrder.Entries())
    if (entry.entity) entry.entity->fLayer = nullptr;
}

void GridDisplay::addChildAt(const Ref<DisplayObject>& child, int) {
  const Ref<DisplayObject> added = child;
  if (added->parent().get() == this) return;
  Container::addChildAt(added, numChildren());
  if (added->parent().get() != this) return;  // a listener has moved it on
  IIsoDisplay* const entity = dynamic_cast<IIsoDisplay*>(added.get());
  const size_t place = fOrder.Add(*added, entity);
  if (!entity) return fOrder.Changed(place);
  entity->fLayer = this;
  entity->fPlace = place;
  entity->Place();
  entity->TellComponents([](IComponent& component) { component.OnOwnerAddedToLayer(); });
}

void GridDisplay::removeChild(const Ref<DisplayObject>& child, bool dispose) {
  if (!child || child->parent().get() != this) return;
  const Ref<DisplayObject> removed = child;
  if (IIsoDisplay* const entity = dynamic_cast<IIsoDisplay*>(removed.get())) {
    if (entity->fLayer) {
      fOrder.Remove(entity->fPlace);
      entity->fLayer = nullptr;
      entity->TellComponents([](IComponent& component) { component.OnOwnerRemovedFromLayer(); });
    }
  } else {
    fOrder.Remove(fOrder.Find(*removed));
  }
  Container::removeChild(removed, dispose);
}

void GridDisplay::MoveTo(double x, double y) {
  setX(ToInt32(x * fMoveRatio.x));
  setY(ToInt32(y * fMoveRatio.y));
}

DepthOrder::Key GridDisplay::KeyOf(const IIsoDisplay& entity, const Rect& bounds) const {
  const uint32_t number = fOrder.Entries()[entity.fPlace].key.number;
  const int depth = ToInt32(bounds.bottom() - entity.fIsoHeight * fCellSize / 2);
  const IIsoDisplay* const owner = entity.fTarget;
  if (!owner || entity.fSortPolicy == IIsoDisplay::Sort::NORMAL)
    return {depth, ToInt32(bounds.x), number, 0, 0, depth, number};
  const int side = entity.fSortPolicy == IIsoDisplay::Sort::FRONT ? 1 : -1, order = -side * entity.fSortOrder;
  if (owner->fLayer != this) return {INT_MAX, 0, number, side, order, depth, number};
  const DepthOrder::Key& key = fOrder.Entries()[owner->fPlace].key;
  return {key.depth, key.x, key.owner, side, order, depth, number};
}

bool GridDisplay::Measure(IIsoDisplay& entity) {
  const Rect bounds = entity.View().bounds();
  DepthOrder::Entry& entry = fOrder[entity.fPlace];
  entry.left = float(bounds.x);
  entry.top = float(bounds.y);
  entry.right = float(bounds.right());
  entry.bottom = float(bounds.bottom());
  const DepthOrder::Key key = KeyOf(entity, bounds);
  if (key == entry.key) return false;
  entry.key = key;
  fOrder.Changed(entity.fPlace);
  Changed();
  return true;
}

Ref<IIsoDisplay> GridDisplay::GetByName(const std::string& name) const {
  for (size_t i = children().size(); i-- > 0;)
    if (const auto entity = As<IIsoDisplay>(children()[i]); entity && children()[i]->name() == name)
      return entity;
  return nullptr;
}

std::vector<Ref<DisplayObject>> GridDisplay::InDrawingOrder() {
  std::vector<Ref<DisplayObject>> all;
  for (const DepthOrder::Entry& entry : fOrder.Sorted()) all.push_back(RefTo(entry.view));
  return all;
}

Ref<DisplayObject> GridDisplay::hitTest(const Point& local, bool forTouch) {
  if (forTouch && !(visible() && touchable())) return nullptr;
  const std::vector<DepthOrder::Entry>& entries = fOrder.Sorted();
  const float x = float(local.x), y = float(local.y);
  for (size_t i = entries.size(); i-- > 0;) {
    const DepthOrder::Entry& entry = entries[i];
    if (entry.entity && (x < entry.left || x >= entry.right || y < entry.top || y >= entry.bottom)) continue;
    const bool canBeTouched =
        entry.view->visible() && entry.view->touchable() && (!entry.entity || entry.entity->IsInteractive());
    if (forTouch && !canBeTouched) continue;
    if (Ref<DisplayObject> hit = entry.view->hitTest(entry.view->matrix().inverted().apply(local), forTouch))
      return hit;
  }
  return nullptr;
}

void GridDisplay::render(platform::Painter& painter) {
  const Rect seen = painter.visible();
  const float left = float(seen.x) - kMargin, right = float(seen.right()) + kMargin;
  const float top = float(seen.y) - kMargin, bottom = float(seen.bottom()) + kMargin;
  const std::vector<DepthOrder::Entry>& entries = fOrder.Sorted();
  for (size_t i = 0; i < entries.size(); ++i) {  // by index: drawing may add some
    const DepthOrder::Entry& entry = entries[i];
    const bool isSeen = entry.right > left && entry.left < right && entry.bottom > top && entry.top < bottom;
    if (entry.view && (isSeen || !entry.entity)) painter.draw(*entry.view);
  }
}

}  // namespace iso
