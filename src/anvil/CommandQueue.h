// What waits to be sent, and the one group that is under way.
#pragma once

#include "anvil/AnvilCommandGroup.h"

namespace anvil {

class CommandQueue {
 public:
  void Add(const Ref<IAnvilExecutable>& entry);
  void LoadSoon(const Ref<AbstractAnvilObject>& object);
  void Process();  // 25 ms from now

  // A paused queue takes entries and sends nothing; the group under way comes back to it.
  void Pause();
  void Resume();
  void FinishOffline();  // runs the group under way against the offline copy, now

 private:
  void Send();
  void Finish(AnvilCommandGroup& group);

  std::vector<Ref<IAnvilExecutable>> fWaiting;
  std::vector<Ref<AbstractAnvilObject>> fWanted;
  Ref<AnvilCommandGroup> fCurrent;
  Connection fCompletion;
  uint32_t fTimeout = 0;
  bool fIsRunning = true;
};

}  // namespace anvil
