#include "assets/IndicatorTarget.h"

#include "platform/display/Stage.h"

namespace assets {

std::optional<Rect> PlaceOnStage(const Ref<Object>& target) {
  if (const auto place = As<IDynamicIndicatorTarget>(target)) return place->DITarget();
  const Ref<DisplayObject> object = As<DisplayObject>(target);
  const Ref<platform::Stage> stage = object ? object->stage() : nullptr;
  if (!stage) return {};
  return object->getBounds(stage.get());
}

}  // namespace assets
