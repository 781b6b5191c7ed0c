#include "ui/pointer/IndicatorTarget.h"

#include "platform/display/FindOnStage.h"
#include "platform/display/Stage.h"

namespace ui {

Ref<Object> FindTarget(const std::string& helperId) {
  if (const Ref<DisplayObject> seen = platform::FindOnStage(helperId)) return seen;
  for (const Ref<Object>& object : InstanceCounter::GetAllByHelperId(helperId))
    if (As<IDynamicIndicatorTarget>(object)) return object;
  return nullptr;
}

std::optional<Rect> PlaceOnStage(const Ref<Object>& target) {
  if (const auto place = As<IDynamicIndicatorTarget>(target)) return place->DITarget();
  const Ref<DisplayObject> object = As<DisplayObject>(target);
  const Ref<platform::Stage> stage = object ? object->stage() : nullptr;
  if (!stage) return {};
  return object->getBounds(stage.get());
}

}  // namespace ui
