// Plays actions one after another; a chain is an action itself. A started chain lives until it completes,
// whatever else holds it:
//
//   Make<DelayedCallAction>(1000, [] { ShowCountdown("3"); })->Start();
#pragma once

#include <deque>

#include "base/Action.h"

namespace base {

class ActionChain : public Action {
 public:
  explicit ActionChain(std::deque<Ref<Action>> actions = {}) : fActions(std::move(actions)) {}

  void Push(Ref<Action> action) { fActions.push_back(std::move(action)); }
  void PushAt(size_t index, Ref<Action> action);  // 0 is played next; past the end is last
  Ref<Action> GetActionAt(size_t index) const;    // of those not yet started; null when there is none
  void Clear() { fActions.clear(); }              // the current one plays on
  // Holds the same actions, so only one of the two chains may be played.
  Ref<ActionChain> Clone() const { return Make<ActionChain>(fActions); }

  void Start() override;
  void Stop() override;  // ends the current action; Start() goes on with the next one
  void PlayNext();
  void MoveTo(const std::string& id);  // drops all actions before that one, or all
  bool IsRunning() const { return fIsRunning; }

 protected:
  void DoDispose() override;

 private:
  void FinishCurrent();

  std::deque<Ref<Action>> fActions;
  Ref<Action> fCurrent;
  Connection fOnActionCompleted;
  bool fIsRunning = false;
};

// A call after a pause of whole milliseconds.
class DelayedCallAction : public ActionChain {
 public:
  DelayedCallAction(double ms, std::function<void()> call)
      : ActionChain({Make<PauseAction>(ms), Make<FunctionAction>(std::move(call))}) {}
};

}  // namespace base
