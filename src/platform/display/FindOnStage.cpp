#include "platform/display/FindOnStage.h"

#include "platform/native/NativeStage.h"

namespace platform {

static bool IsVisible(const DisplayObject& object) {
  if (!object.visible()) return false;
  const Ref<Container> parent = object.parent();
  return parent ? IsVisible(*parent) : object.stage().get() == &object;
}

// The stage and the places from there down to an object: the greater list is drawn later.
static std::vector<int> PlaceOf(const DisplayObject& object) {
  const Ref<Container> parent = object.parent();
  if (!parent) return {&object == NativeStage::Current().get()};
  std::vector<int> place = PlaceOf(*parent);
  place.push_back(parent->indexOf(object));
  return place;
}

Ref<DisplayObject> FindOnStage(const std::string& helperId) {
  Ref<DisplayObject> topmost;
  for (const Ref<Object>& object : InstanceCounter::GetAllByHelperId(helperId)) {
    const Ref<DisplayObject> candidate = As<DisplayObject>(object);
    if (!candidate || !IsVisible(*candidate)) continue;
    if (!topmost || PlaceOf(*candidate) > PlaceOf(*topmost)) topmost = candidate;
  }
  return topmost;
}

}  // namespace platform
