#include "base/ActionChain.h"

namespace base {

void ActionChain::PushAt(size_t index, Ref<Action> action) {
  fActions.insert(fActions.begin() + std::min(index, fActions.size()), std::move(action));
}

Ref<Action> ActionChain::GetActionAt(size_t index) const {
  return index < fActions.size() ? fActions[index] : nullptr;
}

void ActionChain::Start() {
  if (fIsRunning || isDisposed()) return;
  fIsRunning = true;
  PlayNext();
}

void ActionChain::Stop() {
  if (!std::exchange(fIsRunning, false)) return;
  FinishCurrent();
}

void ActionChain::DoDispose() {
  FinishCurrent();
  for (const Ref<Action>& action : std::exchange(fActions, {})) action->dispose();
  Action::DoDispose();
}

void ActionChain::PlayNext() {
  FinishCurrent();
  if (fActions.empty()) {
    fIsRunning = false;
    OnCompleted.dispatch();
    return;
  }
  const Ref<Action> next = fActions.front();
  fActions.pop_front();
  fCurrent = next;
  next->fChain = RefTo<Action>(this);
  fOnActionCompleted = next->OnCompleted.addOnce(WhileAlive(this, [this] { PlayNext(); }));
  next->Start();
}

void ActionChain::MoveTo(const std::string& id) {
  while (!fActions.empty() && fActions.front()->Id() != id) fActions.pop_front();
  PlayNext();
}

void ActionChain::FinishCurrent() {
  fOnActionCompleted = {};
  if (const Ref<Action> finished = std::exchange(fCurrent, nullptr)) finished->dispose();
}

}  // namespace base
