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
  Keep(onTouch.add([this](TouchEvent& event) { OnTouch(event); }));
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

void IsoEngine::MoveCamera(double x, double y) {
  fCamera = {x, y};
  for (const Ref<GridDisplay>& layer : fLayers) layer->MoveTo(ToInt32(-x), ToInt32(-y));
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
