/*
 * Draws the invalid controls once a frame, containers before what they hold. AddControl puts a
 * control into fQueue, or into fNext if it can wait for the next tick, and advanceTime works
 * through fQueue, including what is added meanwhile. The queue listens to frames only while it
 * holds something.
 */
#include "ui/ValidationQueue.h"

#include <set>

#include "platform/Runtime.h"

namespace ui {

const Ref<ValidationQueue>& ValidationQueue::Current() {
  struct Statics {
    Ref<ValidationQueue> queue = Make<ValidationQueue>();
  };
  return Context::Of<Statics>().queue;
}

void ValidationQueue::AddControl(const Ref<UIControl>& control, bool canWait) {
  const bool waits = fIsRunning && canWait;
  std::vector<Ref<UIControl>>& queue = waits ? fNext : fQueue;
  const auto isInside = [&](const Ref<UIControl>& queued) { return control->contains(*queued); };
  // The search starts at fAt, because the entries before it have been moved out and are null.
  const auto inside = control->numChildren() == 0
                          ? queue.end()
                          : std::find_if(queue.begin() + (waits ? 0 : fAt), queue.end(), isInside);
  queue.insert(inside, control);
  if (!fIsRunning && queue.size() == 1) platform::Runtime::Current().frames().addLate(RefTo(this));
}

void ValidationQueue::Draw(UIControl& control) {
  try {
    control.Validate();
  } catch (...) {
    // A failure is logged here so that the other controls are still drawn.
    LogFailure(Log::LEVEL_ERROR, "Failed to draw " + ClassName(control) + ", e=", {});
  }
}

void ValidationQueue::advanceTime(double) {
  fIsRunning = true;
  // The size is read anew each time, as drawing may add controls; kMostATick ends a tick that
  // would go on forever.
  while (fAt < std::min(fQueue.size(), kMostATick)) {
    const Ref<UIControl> control = std::move(fQueue[fAt++]);
    // Cleared before drawing, so that the control can queue itself again from inside Draw().
    control->fIsQueued = false;
    if (!control->IsInvalid() || !control->isOnStage()) continue;
    ++fDrawn;
    Draw(*control);
  }
  fIsRunning = false;
  // True only when the state turns from false to true, so a lasting quarrel is named once. It must
  // come before the erasing, as NameTheQuarrel() reads from fAt on.
  if (const bool isLeft = fAt < fQueue.size(); std::exchange(fIsQuarrelling, isLeft) < isLeft)
    NameTheQuarrel();
  fQueue.erase(fQueue.begin(), fQueue.begin() + ptrdiff_t(fAt));
  fQueue.insert(fQueue.end(), fNext.begin(), fNext.end());
  fNext.clear();
  fAt = 0;
  if (fQueue.empty()) platform::Runtime::Current().frames().remove(*this);
}

void ValidationQueue::NameTheQuarrel() const {
  std::set<std::string> classes;
  for (size_t i = fAt; i < fQueue.size(); ++i) classes.insert(ClassName(*fQueue[i]));
  std::string all;
  for (const std::string& name : classes) all += " " + name;
  Log::Warn("Controls change each other without end:" + all);
}

}  // namespace ui
