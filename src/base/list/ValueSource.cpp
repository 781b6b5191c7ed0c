#include "base/list/ValueSource.h"

namespace base {

void ValueSource::AddBindTarget(const Ref<Object>& target, const std::string& property) {
  RemoveBindTarget(*target);
  RefreshBind(*target, property);
  fBound.push_back({target, property});
}

void ValueSource::RemoveBindTarget(const Object& target) {
  std::erase_if(fBound, [&](const Bound& b) {
    const Ref<Object> bound = b.target.lock();
    return !bound || bound.get() == &target;
  });
}

void ValueSource::RefreshBind(Object& target, const std::string& property) const {
  SetProperty(target, property, BoundValue());
}

void ValueSource::RefreshBinds() {
  for (const Bound& b : std::vector(fBound))  // a target may bind or leave
    if (const Ref<Object> target = b.target.lock(); target && !target->isDisposed())
      Guard(Log::LEVEL_ERROR,
            "Failed to refresh a bound value, e=", [&] { RefreshBind(*target, b.property); });
}

}  // namespace base
