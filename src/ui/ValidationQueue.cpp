#include "ui/ValidationQueue.h"

#include "platform/Runtime.h"

namespace ui {

const Ref<ValidationQueue>& ValidationQueue::Current() {
  struct Statics {
    Ref<ValidationQueue> queue = Make<ValidationQueue>();
  };
  return Context::Of<Statics>().queue;
}

void ValidationQueue::AddControl(const Ref<UIControl>& control, bool canWait) {
  std::deque<Ref<UIControl>>& queue = fIsRunning && canWait ? fNext : fQueue;
  const auto isInside = [&](const Ref<UIControl>& queued) { return control->contains(*queued); };
  const auto inside =
      control->numChildren() == 0 ? queue.end() : std::find_if(queue.begin(), queue.end(), isInside);
  queue.insert(inside, control);
  if (!fIsRunning && queue.size() == 1) platform::Runtime::Current().frames().addLate(RefTo(this));
}

void ValidationQueue::advanceTime(double) {
  fIsRunning = true;
  while (!fQueue.empty()) {
    const Ref<UIControl> control = std::move(fQueue.front());
    fQueue.pop_front();
    if (!control->IsInvalid() || !control->isOnStage()) continue;
    ++fDrawn;
    try {
      control->Validate();
    } catch (...) {
      LogFailure(Log::LEVEL_ERROR, "Failed to draw " + ClassName(*control) + ", e=", {});
    }
  }
  fIsRunning = false;
  std::swap(fQueue, fNext);
  if (fQueue.empty()) platform::Runtime::Current().frames().remove(*this);
}

}  // namespace ui
