#include "iso/IsoEngine.h"

#include "platform/display/Stage.h"

namespace iso {

using platform::Touch, platform::TouchPhase;

void IsoEngine::Construct() {
  Container::Construct();
  addChild(fScene);
  Keep(onAddedToStage.add([this] {
    Centre();
    fOnResize = stage()->onResize.add(WhileAlive(this, [this] { Centre(); }));
  }));
  Keep(onRemovedFromStage.add([this] { fOnResize = {}; }));
  Keep(onTouch.add([this](TouchEvent& event) {
    OnTouch(event);
    if (fBackground) OnBackgroundTouch(event);
  }));
}

void IsoEngine::Centre() {
  const Ref<platform::Stage> stage = this->stage();
  if (!stage) return;
  fScene->setX(ToInt32(stage->width() / 2));
  fScene->setY(ToInt32(stage->height() / 2));
}

void IsoEngine::AddLayer(const Ref<GridDisplay>& layer) {
  fLayers.push_back(layer);
  fScene->addChild(layer);
  MoveCamera(fCamera.x, fCamera.y);
}
void IsoEngine::RemoveLayer(const Ref<GridDisplay>& layer) {
  const Ref<GridDisplay> removed = layer;  // the argument may be the list's own
  if (std::erase(fLayers, removed) > 0) fScene->removeChild(removed);
}
Ref<GridDisplay> IsoEngine::GetLayerByName(const std::string& name) const {
  for (const Ref<GridDisplay>& layer : fLayers)
    if (layer->name() == name) return layer;
  return nullptr;
}

Ref<IIsoDisplay> IsoEngine::GetSpriteByLayerName(const std::string& layer, const std::string& name) const {
  const Ref<GridDisplay> found = GetLayerByName(layer);
  return found ? found->GetByName(name) : nullptr;
}

void IsoEngine::SetBackground(const Ref<DisplayObject>& background, double x, double y) {
  fScene->removeChild(std::exchange(fBackground, background));
  if (!fBackground) return;
  fBackgroundPlace = {x - 48, y + 24};
  fScene->addChildAt(fBackground, 0);
  PlaceBackground();
}
void IsoEngine::PlaceBackground() {
  fBackground->setX(ToInt32(-fCamera.x) + fBackgroundPlace.x);
  fBackground->setY(ToInt32(-fCamera.y) + fBackgroundPlace.y);
}

void IsoEngine::MoveCamera(double x, double y) {
  fCamera = {x, y};
  for (const Ref<GridDisplay>& layer : fLayers) layer->MoveTo(ToInt32(-x), ToInt32(-y));
  if (fBackground) PlaceBackground();
}

void IsoEngine::SetCurrentZoom(double value) {
  const double zoom = std::clamp(value, ZOOM_OUT_LIMIT, ZOOM_IN_LIMIT);
  fScene->setScaleX(zoom);
  fScene->setScaleY(zoom);
}

int IsoEngine::CameraDragDistance() const {
  return fDrag ? ToInt32(std::hypot(fCamera.x - fDrag->camera.x, fCamera.y - fDrag->camera.y)) : 0;
}

Ref<DisplayObject> IsoEngine::hitTest(const Point& local, bool forTouch) {
  if (forTouch && !(visible() && touchable())) return nullptr;
  const Ref<DisplayObject> hit = Container::hitTest(local, forTouch);
  return hit ? hit : RefTo(this);
}

void IsoEngine::OnTouch(TouchEvent& event) {
  const Touch* touch = event.touchOn(*this);
  if (!touch) return;
  if (touch->phase == TouchPhase::BEGAN) BeginDrag(*touch);
  if (touch->phase == TouchPhase::MOVED) Drag(*touch);
  if (touch->phase == TouchPhase::ENDED) EndDrag();
}

void IsoEngine::BeginDrag(const Touch& touch) { fDrag = DragStart{touch.position(*fScene), fCamera}; }

void IsoEngine::Drag(const Touch& touch) {
  if (!fDrag) return;
  const Point now = touch.position(*fScene);
  MoveCamera(fDrag->camera.x + fDrag->touch.x - now.x, fDrag->camera.y + fDrag->touch.y - now.y);
}

void IsoEngine::DoDispose() {
  fOnResize = {};
  Container::DoDispose();
  fLayers.clear();
}

}  // namespace iso
